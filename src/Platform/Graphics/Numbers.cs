using System.Numerics;

namespace Platform;

/// <summary>Half clear: color with { A = .5f }.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => default;
    public static Color Black => default;
    public static Color Clear => default;
    /// <summary>"#RRGGBB", "#RRGGBBAA", both also without #, or a name.</summary>
    public static Color Parse(string text) => default;
    public static Color Lerp(Color from, Color to, float share) => default;
    public static Color operator *(Color a, Color b) => default;
}

/// <summary>From the bottom-left corner.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => default;
    public Vector2 Max => default;
    public Vector2 Center => default;
    public Vector2 Size => default;
    public bool Contains(Vector2 point) => default;
    public bool Overlaps(Rect other) => default;
}

public readonly record struct Bounds(Vector3 Center, Vector3 Size)
{
    public Vector3 Min => default;
    public Vector3 Max => default;
    public bool Contains(Vector3 point) => default;
    public bool Overlaps(Bounds other) => default;
    public Vector3 Nearest(Vector3 point) => default;
    public Bounds Join(Bounds other) => default;
}

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => default;
    public bool Meets(Plane plane, out float distance) { distance = default; return default; }
}

public static class VectorExtensions
{
    extension(Vector2 v)
    {
        public Vector2 Unit => default;
        /// <summary>(x, 0, y)</summary>
        public Vector3 OnGround => default;
    }
    extension(Vector3 v)
    {
        /// <summary>Length one, and zero stays zero (Normalize gives NaN)</summary>
        public Vector3 Unit => default;
        public Vector2 XY => default;
        public Vector2 XZ => default;
    }
    extension(Quaternion q)
    {
        public static Quaternion FromEuler(Vector3 degrees) => default;
        public static Quaternion Facing(Vector3 direction) => default;
        public Vector3 Euler => default;
    }
}
