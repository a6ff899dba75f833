using System.Numerics;

namespace Platform;

public sealed class RectTransform : Transform
{
    public Vector2 AnchorMin { get; set; }
    public Vector2 AnchorMax { get; set; }
    public Vector2 Pivot { get; set; }
    public Vector2 AnchoredPosition { get; set; }
    public Vector2 SizeDelta { get; set; }
    public Vector2 OffsetMin { get; set; }
    public Vector2 OffsetMax { get; set; }
    /// <summary>Setting it keeps the anchors.</summary>
    public Vector2 Size { get; set; }
    /// <summary>In the own space.</summary>
    public Rect Rect => default;
    /// <summary>Bottom-left, top-left, top-right, bottom-right.</summary>
    public void WorldCorners(Span<Vector3> four) { }
    /// <summary>Camera null: overlay canvas.</summary>
    public bool ScreenToLocal(Vector2 screenPoint, Camera? camera, out Vector2 local) { local = default; return default; }
    /// <summary>All sizes in the subtree are right when it returns.</summary>
    public void LayoutNow() { }
}
