using System.Numerics;

namespace Platform;

/// <summary>Left, top, right, bottom; skips inactive children.</summary>
public class LayoutGroup : Component
{
    public LayoutKind Kind { get; set; }
    public Vector2 Gap { get; set; }
    public Vector4 Pad { get; set; }
}

public enum LayoutKind { Rows, Columns, Grid }
