namespace Platform;

/// <summary>What a component wants the size of its node to be; -1 = no opinion. The highest priority wins, and the content has 0.</summary>
public interface ILayoutSize
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }

    /// <summary>The weight with which the node shares the free room of a flow.</summary>
    Vector2 Flexible { get; }

    int Priority { get; }
}

/// <summary>Gives its node sizes that a template or code has written.</summary>
public class LayoutElement : Component, ILayoutSize
{
    public Vector2 MinSize { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public Vector2 PreferredSize { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public Vector2 Flexible { get; set => Layout.Change(this, ref field, value); } = -Vector2.One;
    public int Priority { get; set => Layout.Change(this, ref field, value); } = 1;
}
