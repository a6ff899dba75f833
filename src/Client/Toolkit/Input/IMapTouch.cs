namespace Skeln.Map;

public enum MapTouchState
{
    /// <summary>The touch began in this frame.</summary>
    Touch,
    Touching,

    /// <summary>The touch ended in this frame.</summary>
    Release,
}

/// <summary>One finger as the map sees it, in pixels of the screen.</summary>
public interface IMapTouch
{
    Vector2 position { get; }

    Vector2 lastPosition { get; }

    /// <summary>Where the touch began.</summary>
    Vector2 touchPosition { get; }

    MapTouchState state { get; }

    IMapTouchHistory history { get; }

    bool isMoved { get; }

    bool alive { get; set; }

    int fingerId { get; }

    /// <summary>Movement of the mouse wheel; zero for a finger.</summary>
    Vector2 scrollDelta { get; }

    /// <summary>Whether the touch began on a part of the UI that blocks clicks on the map.</summary>
    bool blockUIClick { get; set; }

    bool blockUIDrag { get; set; }

    void Reset();
}

/// <summary>The first and the last two positions of a touch. Zero means that there is none.</summary>
public interface IMapTouchHistory
{
    Vector2 previous { get; }

    Vector2 current { get; }

    Vector2 startPosition { get; }

    bool isMoved { get; }

    /// <summary>Adds a position. Returns true if it is the first one or counts as a movement.</summary>
    bool AddPoint(Vector2 point);

    void SetCurPos(Vector2 point);

    /// <summary>Returns the last movement or, if a direction is given, only its component in that direction.</summary>
    Vector2 GetDelta(Vector2 alongDir = default);

    void Clear();
}
