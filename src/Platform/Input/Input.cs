using System.Numerics;

namespace Platform;

public static class Input
{
    /// <summary>Mouse or first finger.</summary>
    public static Vector2 Pointer => default;
    public static bool PointerDown => default;
    public static bool PointerHeld => default;
    public static bool PointerUp => default;
    /// <summary>The left mouse button is finger 0.</summary>
    public static ReadOnlySpan<Touch> Touches => default;
    public static float Wheel => default;
    /// <summary>Escape went down in this frame.</summary>
    public static bool BackDown => default;
}

public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase);

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }
