namespace Platform;

public sealed class TextAsset : Resource
{
    public string Text => null!;
    public byte[] Bytes => null!;
}

/// <summary>Its public fields are filled from the file.</summary>
public abstract class DataAsset : Resource
{
    protected virtual void OnLoaded() { }
}

[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TagAttribute(string element) : Attribute
{
    /// <summary>[Tag("text")]: templates make this class for &lt;text&gt;.</summary>
    public string Element => element;
}
