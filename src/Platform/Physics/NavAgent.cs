using System.Numerics;

namespace Platform;

/// <summary>Moves its object, never turns it.</summary>
public sealed class NavAgent : Component
{
    /// <summary>The larger Priority gives way.</summary>
    public float Speed { get; set; }
    public float StoppingDistance { get; set; }
    public float Radius { get; set; }
    public float Height { get; set; }
    public int Priority { get; set; }
    public Vector3 Velocity { get; set; }
    public bool Stopped { get; set; }
    public bool IsOnSurface => default;
    public void GoTo(Vector3 point) { }
    /// <summary>Warp moves the object at once.</summary>
    public void Warp(Vector3 point) { }
    public void ClearPath() { }
}

public sealed class NavSurface : Component
{
    public List<Vector2[]> Areas { get; set; } = [];
    public List<Vector2[]> Holes { get; set; } = [];
    public static bool Nearest(Vector3 point, float within, out Vector3 found) { found = default; return default; }
}
