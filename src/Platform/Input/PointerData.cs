namespace Platform;

/// <summary>One object for each press, updated as it moves: Copy it to keep it. Places are pixels of the screen.</summary>
public sealed class PointerData
{
    public Vector2 Position { get; set; }
    public Vector2 PressPosition { get; set; }

    /// <summary>Since the last frame.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Notches of the wheel; up is positive.</summary>
    public Vector2 Scroll { get; set; }

    public bool Dragging { get; set; }
    public int Finger { get; set; }

    /// <summary>The camera of the canvas that was pressed; null for an overlay.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The top-most object under the pointer now.</summary>
    public SceneObject? Hit { get; set; }

    public PointerData Copy() => (PointerData)MemberwiseClone();
}
