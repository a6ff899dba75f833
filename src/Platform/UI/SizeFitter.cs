namespace Platform;

/// <summary>Gives its node the size that the content wants, whatever size code writes.</summary>
public class SizeFitter : Component
{
    public bool Width { get; set => Layout.Change(this, ref field, value); }
    public bool Height { get; set => Layout.Change(this, ref field, value); }
}
