namespace Platform;

/// <summary>
/// A component that specifies sizes for its node; -1 for unspecified. The highest priority wins, and negative ones are ignored. The content
/// only determines the preferred size if no component specifies it.
/// </summary>
public interface ILayoutSize
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }

    /// <summary>The node's weight when the free space of a flow is distributed.</summary>
    Vector2 Flexible { get; }

    int Priority { get; }
}

/// <summary>Gives its node the sizes set by a template or by code.</summary>
public class LayoutElement : Component, ILayoutSize
{
    public Vector2 MinSize { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public Vector2 PreferredSize { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public Vector2 Flexible { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public int Priority { get; set => Layout.Change(this, ref field, value); } = 1;
}
