namespace Platform;

/// <summary>Applies the rule <see cref="Sizing.Fit"/> to the chosen axes of its node, even if code sets a size.</summary>
public class SizeFitter : Component
{
    public bool Width { get; set => Layout.Change(this, ref field, value); }
    public bool Height { get; set => Layout.Change(this, ref field, value); }
}
