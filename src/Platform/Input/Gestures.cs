using System.Numerics;

namespace Platform;

/// <summary>Whole screen; Held and Drag every frame.</summary>
public static class Gestures
{
    public static event Action<GestureData>? TouchStart { add { } remove { } }
    public static event Action<GestureData>? TouchHeld { add { } remove { } }
    public static event Action<GestureData>? TouchUp { add { } remove { } }
    public static event Action<GestureData>? DragStart { add { } remove { } }
    public static event Action<GestureData>? Drag { add { } remove { } }
    public static event Action<GestureData>? DragEnd { add { } remove { } }
}

public readonly record struct GestureData(int Finger, Vector2 Position);
