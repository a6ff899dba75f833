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

/// <summary>One finger down and up again within a small circle, recognised at the release.</summary>
public sealed class OneFingerTapGesture : Gesture
{
    const float ValidRange = 10;

    Vector2 pressedPosition;
    bool outOfRange;

    public override GestureType type => GestureType.kOneFingerTap;

    public Vector2 position { get; private set; }

    public int fingerID { get; private set; }

    public override bool Update(IReadOnlyList<IMapTouch> touches)
    {
        outOfRange |= touches.Count > 1;
        if (touches is not [var touch]) return false;

        switch (touch.state)
        {
            case MapTouchState.Touch:
                pressedPosition = touch.position;
                outOfRange = false;
                break;
            case MapTouchState.Touching:
                outOfRange |= IsFar(touch);
                break;
            case MapTouchState.Release when touch.scrollDelta == default:
                position = touch.position;
                fingerID = touch.fingerId;
                return SkelnUIMaskLayer.TakeClickAllowed() && !outOfRange && !IsFar(touch);
        }

        return false;
    }

    bool IsFar(IMapTouch touch) => Vector2.Distance(touch.position, pressedPosition) > ValidRange;
}

/// <summary>Holds in every frame from half a second of resting on, until the finger drags, gets company, or lifts.</summary>
public sealed class LongTapGesture : Gesture
{
    const float LONG_TAP_START_TIME = .5f, LONG_TAP_END_TIME = 9999;

    float secondsHeld;
    int lastFrame;
    bool over;

    public override GestureType type => GestureType.LongTap;

    public Vector2 position { get; private set; }

    public Vector3 worldPosition { get; private set; }

    /// <summary>Whether the press has become a drag or a pinch, so nobody has chosen what lies there.</summary>
    public bool IsInterrupted { get; private set; }

    public override bool Update(IReadOnlyList<IMapTouch> touches)
    {
        IsInterrupted |= touches.Count > 1;
        if (touches is not [var touch]) return false;
        if (touch.state == MapTouchState.Touch)
        {
            position = touch.position;
            worldPosition = GroundAt(touch.position);
            secondsHeld = 0;
            lastFrame = Clock.Frame;
            over = false;
            IsInterrupted = false;
            return false;
        }

        IsInterrupted |= DragGesture.HasBegun(position, touch.position);

        // A frame without an update means that another gesture has had this press.
        bool isTaken = Clock.Frame > lastFrame + 1;
        bool isTooLong = secondsHeld >= LONG_TAP_END_TIME;
        over |= IsInterrupted || isTaken || isTooLong || touch.state != MapTouchState.Touching;
        lastFrame = Clock.Frame;
        secondsHeld += Clock.Delta;
        return !over && secondsHeld >= LONG_TAP_START_TIME && !HitsListener(worldPosition);
    }
}

/// <summary>Two presses close in time and place, recognised at the second. One that fails doesn't count as a new first.</summary>
public sealed class DoubleClickGesture : Gesture
{
    const float INTERVAL = .3f;
    const float DISTANCE_TOLERANCE = 50;

    float? lastClickTime;

    public override GestureType type => GestureType.DoubleClick;

    /// <summary>The place of the first press.</summary>
    public Vector2 ClickPosition { get; private set; }

    public Vector3 ClickWorldPosition { get; private set; }

    public override bool Update(IReadOnlyList<IMapTouch> touches)
    {
        if (touches is not [{ state: MapTouchState.Touch } touch]) return false;
        if (lastClickTime is not { } first)
        {
            ClickPosition = touch.position;
            ClickWorldPosition = GroundAt(touch.position);
            lastClickTime = Clock.RealTime;
            return false;
        }

        lastClickTime = null;
        bool isInTime = Clock.RealTime - first < INTERVAL;
        bool isInPlace = Vector2.Distance(ClickPosition, touch.position) < DISTANCE_TOLERANCE;
        return isInTime && isInPlace && !HitsListener(ClickWorldPosition);
    }
}

/// <summary>Holds from the frame in which one finger has gone far enough to that in which it lifts, or a second one comes.</summary>
public sealed class DragGesture : Gesture
{
    public enum DragState { None, DragEnd, DragCancel, DragBegin, Dragging }

    const float ValidMinRangeSquared = 700;

    float dragBeginTime;

    public override GestureType type => GestureType.Drag;

    public DragState CurDragState { get; private set; }

    public Vector2 DragBeginPosition { get; private set; }

    public Vector2 CurrentPosition { get; private set; }

    public Vector3 DragBeginWorldPosition => GroundAt(DragBeginPosition);

    public Vector3 CurrentWorldPosition => GroundAt(CurrentPosition);

    /// <summary>In seconds, up to the last change of state.</summary>
    public float DraggingTime { get; private set; }

    /// <summary>Whether a finger that went down there has gone far enough.</summary>
    internal static bool HasBegun(Vector2 pressed, Vector2 now) => Vector2.DistanceSquared(now, pressed) > ValidMinRangeSquared;

    public override bool Update(IReadOnlyList<IMapTouch> touches)
    {
        var next = touches switch
        {
            [var touch] => Follow(touch),
            { Count: > 1 } when CurDragState == DragState.Dragging => DragState.DragCancel,
            _ => DragState.None,
        };
        if (next == DragState.DragBegin) dragBeginTime = Clock.Time;
        if (next != DragState.None && next != CurDragState) DraggingTime = Clock.Time - dragBeginTime;

        CurDragState = next != DragState.None && SkelnUIMaskLayer.TakeClickAllowed() ? next : DragState.None;
        return CurDragState != DragState.None;
    }

    DragState Follow(IMapTouch touch)
    {
        if (touch.state == MapTouchState.Touch)
        {
            DragBeginPosition = touch.position;
            return DragState.None;
        }

        CurrentPosition = touch.position;
        return (touch.state, CurDragState) switch
        {
            (MapTouchState.Release, DragState.None) => DragState.None,
            (MapTouchState.Release, DragState.Dragging) when touch.scrollDelta != default => DragState.DragCancel,
            (MapTouchState.Release, _) => DragState.DragEnd,
            (_, DragState.None) when HasBegun(DragBeginPosition, touch.position) => DragState.DragBegin,
            (_, DragState.DragBegin) => DragState.Dragging,
            _ => CurDragState,
        };
    }
}
