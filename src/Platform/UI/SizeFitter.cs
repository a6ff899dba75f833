namespace Platform;

/// <summary>Gives its node the preferred size of the content, overriding any size set by code.</summary>
public class SizeFitter : Component
{
    public bool Width { get; set => Layout.Change(this, ref field, value); }
    public bool Height { get; set => Layout.Change(this, ref field, value); }
}
