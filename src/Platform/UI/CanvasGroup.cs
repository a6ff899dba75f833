namespace Platform;

/// <summary>Sets the transparency of a subtree, and whether it can be touched.</summary>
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

    /// <summary>If false, touches pass through the whole subtree.</summary>
    public bool Touchable
    {
        get;
        set
        {
            field = value;
            Pointing.IsStale = true;
        }
    } = true;

    /// <summary>False if a group on the object or above it lets touches pass through.</summary>
    public static bool AllowsTouch(SceneObject touched)
    {
        for (var node = touched; node is not null; node = node.Parent)
            if (node.FindEnabled<CanvasGroup>() is { Touchable: false }) return false;

        return true;
    }
}
