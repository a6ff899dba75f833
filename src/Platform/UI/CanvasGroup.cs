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

    /// <summary>When off, nothing in the subtree is hit.</summary>
    public bool Touchable
    {
        get;
        set
        {
            field = value;
            Pointing.IsStale = true;
        }
    } = true;

    /// <summary>False while a group on the object or above it lets touches pass.</summary>
    public static bool LetTouch(SceneObject touched)
    {
        for (var node = touched; node is not null; node = node.Parent)
            if (node.FindEnabled<CanvasGroup>() is { Touchable: false }) return false;

        return true;
    }
}
