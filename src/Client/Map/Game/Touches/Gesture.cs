using Skeln.Map;

namespace Skeln;

public enum GestureState { Invalid, Starting, Running, Ending, Cancelled }

public enum GestureType { kOneFingerTap, LongTap, DoubleClick, Drag }

/// <summary>Recognises one gesture on the world map. Each starts over by itself with the next press. Distances are screen pixels.</summary>
public abstract class Gesture
{
    /// <summary>Kept by the map's gesture manager.</summary>
    public GestureState state;

    public abstract GestureType type { get; }

    /// <summary>Takes the touches of this frame; true while the gesture holds.</summary>
    public abstract bool Update(IReadOnlyList<IMapTouch> touches);

    protected static Vector3 GroundAt(Vector2 screenPoint) => MapMgr.GetMapHitPosition(screenPoint.X, screenPoint.Y);

    /// <summary>Whether something lies there on the map that listens to the pointer itself.</summary>
    protected static bool HitsListener(Vector3 worldPosition) => MapMgr.Raycast<EventTriggerListener>(worldPosition, out _);
}
