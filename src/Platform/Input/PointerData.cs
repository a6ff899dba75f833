namespace Platform;

/// <summary>
/// Data of one press, or of the wheel. The object is updated while the pointer moves, so Copy it to keep it. Positions are in screen
/// pixels.
/// </summary>
public sealed class PointerData
{
    public Vector2 Position { get; set; }
    public Vector2 PressPosition { get; set; }

    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Wheel movement in notches; up is positive.</summary>
    public Vector2 Scroll { get; set; }

    public bool Dragging { get; set; }
    public int Finger { get; set; }

    /// <summary>The camera of the pressed canvas; null for an overlay.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The object that handles the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The top-most object under the pointer now.</summary>
    public SceneObject? Hit { get; set; }

    public PointerData Copy() => (PointerData)MemberwiseClone();
}
