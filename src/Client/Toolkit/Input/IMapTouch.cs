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

    /// <summary>Where it began.</summary>
    Vector2 touchPosition { get; }

    MapTouchState state { get; }

    IMapTouchHistory history { get; }

    bool isMoved { get; }

    bool alive { get; set; }

    int fingerId { get; }

    /// <summary>The wheel; zero for a finger.</summary>
    Vector2 scrollDelta { get; }

    /// <summary>Whether the touch began over a part of the interface that keeps clicks from the map.</summary>
    bool blockUIClick { get; set; }

    bool blockUIDrag { get; set; }

    void Reset();
}

/// <summary>The last two places of a touch, and its first. Zero stands for none.</summary>
public interface IMapTouchHistory
{
    Vector2 previous { get; }

    Vector2 current { get; }

    Vector2 startPosition { get; }

    bool isMoved { get; }

    /// <summary>True when the point counts as a movement.</summary>
    bool AddPoint(Vector2 point);

    void SetCurPos(Vector2 point);

    /// <summary>The last step; with a direction, only its part along that.</summary>
    Vector2 GetDelta(Vector2 alongDir = default);

    void Clear();
}
