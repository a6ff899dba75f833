namespace Platform;

/// <summary>Fades a subtree or lets touches pass through it.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha
    {
        get;
        set
        {
            if (Changes.Apply(ref field, Math.Clamp(value, 0, 1))) Canvas.Redraw(this);
        }
    } = 1;

    /// <summary>Off: nothing in the subtree is hit.</summary>
    public bool Touchable { get; set; } = true;
}
