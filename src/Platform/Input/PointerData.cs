using System.Numerics;

namespace Platform;

/// <summary>One object for each press, updated as it moves: Copy it to keep it.</summary>
public sealed class PointerData
{
    public Vector2 Position { get; set; }
    public Vector2 PressPosition { get; set; }
    public Vector2 Delta { get; set; }
    public Vector2 Scroll { get; set; }
    public bool Dragging { get; set; }
    public int Finger { get; set; }
    public int Button { get; set; }
    /// <summary>Of the canvas that was pressed.</summary>
    public Camera? Camera { get; set; }
    public SceneObject? Pressed { get; set; }
    public SceneObject? Hit { get; set; }
    public PointerData Copy() => null!;
}
