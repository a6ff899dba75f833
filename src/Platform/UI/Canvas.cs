using System.Numerics;

namespace Platform;

/// <summary>Sorted by layer, then order, then PlaneDistance (far first)</summary>
public sealed class Canvas : Component
{
    public CanvasMode Mode { get; set; }
    public Camera? Camera { get; set; }
    public float PlaneDistance { get; set; }
    public int SortingLayer { get; set; }
    public int SortingOrder { get; set; }
    public bool OverrideSorting { get; set; }
}

public enum CanvasMode { Camera, Overlay, World }

public sealed class CanvasScaler : Component
{
    public Vector2 ReferenceSize { get; set; }
    /// <summary>0 = by width, 1 = by height.</summary>
    public float Match { get; set; }
    public float ScaleFactor { get; set; }
}

public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; }
    /// <summary>Touchable off: nothing in the subtree is hit.</summary>
    public bool Touchable { get; set; }
}
