/*
 * Turns the movement of a single touch into a drag state. On each Update, Follow picks the next
 * state from the touch and the current state, then Update times it and may still reject it. Update
 * returns true for beginning, ending and cancelled drags alike, so CurDragState is needed to tell
 * them apart.
 */
using Skeln.Map;

namespace Skeln;

/// <summary>Starts when a single finger has moved far enough, and ends when it is lifted or another finger touches the screen.</summary>
public sealed class DragGesture : Gesture
{
    public enum DragState { None, DragEnd, DragCancel, DragBegin, Dragging }

    /// <summary>
    /// Compared with a squared distance, so the limit is about 26.5 pixels: moving 20 across and 20
    /// down gives 800 and starts a drag, while 20 and 15 gives 625 and doesn't.
    /// </summary>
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

    /// <summary>Whether the finger has moved far enough to start a drag.</summary>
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
        // Runs after the start time is set, so DraggingTime is 0 at DragBegin. Repeated Dragging
        // leaves it unchanged.
        if (next != DragState.None && next != CurDragState) DraggingTime = Clock.Time - dragBeginTime;

        CurDragState = next != DragState.None && SkelnUIMaskLayer.ConsumeClickAllowed() ? next : DragState.None;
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
        // The order matters: a release is handled before distance is checked, so a finger that
        // jumps far and lifts in the same update starts no drag.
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
