using Skeln.Map;

namespace Skeln;

public enum GestureState { Invalid, Starting, Running, Ending, Cancelled }

public enum GestureType { kOneFingerTap, LongTap, DoubleClick, Drag }

/// <summary>Recognises a type of gesture on the world map. Distances are in screen pixels.</summary>
public abstract class Gesture
{
    /// <summary>Managed by <see cref="GestureManager"/>.</summary>
    public GestureState state;

    public abstract GestureType type { get; }

    /// <summary>Processes the touches of this frame. Returns true while the gesture is active.</summary>
    public abstract bool Update(IReadOnlyList<IMapTouch> touches);

    protected static Vector3 GroundAt(Vector2 screenPoint) => MapMgr.GetMapHitPosition(screenPoint.X, screenPoint.Y);

    /// <summary>Whether there is an object with its own pointer events at this position.</summary>
    protected static bool HitsListener(Vector3 worldPosition) => MapMgr.Raycast<EventTriggerListener>(worldPosition, out _);
}
