using System.Numerics;

namespace Platform;

/// <summary>-1 = no opinion.</summary>
public interface ILayoutSize
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }
    Vector2 Flexible { get; }
    int Priority { get; }
}

public class LayoutElement : Component, ILayoutSize
{
    public Vector2 MinSize { get; set; }
    public Vector2 PreferredSize { get; set; }
    public Vector2 Flexible { get; set; }
    public int Priority { get; set; }
}

/// <summary>Own size = preferred size.</summary>
public class SizeFitter : Component
{
    public bool Width { get; set; }
    public bool Height { get; set; }
}
