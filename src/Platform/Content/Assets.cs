namespace Platform;

/// <summary>The unprocessed content of a file, as bytes or text.</summary>
public sealed class TextAsset : Resource
{
    public TextAsset(byte[] bytes) => Bytes = bytes;

    /// <summary>The bytes as UTF-8, without a byte order mark.</summary>
    public string Text => field ??= ContentFile.Decode(Bytes);

    public byte[] Bytes { get; }
}

/// <summary>A record from a file whose root element names the class. Its public fields and properties are filled from the file.</summary>
public abstract class DataAsset : Resource
{
    /// <summary>Called when all fields are filled.</summary>
    protected virtual void OnLoaded() { }

    internal void Loaded() => OnLoaded();
}
