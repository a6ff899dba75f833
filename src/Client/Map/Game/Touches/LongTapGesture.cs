using Skeln.Map;

namespace Skeln;

/// <summary>A single finger held still for at least half a second. Ends when it drags, is lifted or joined by another one.</summary>
public sealed class LongTapGesture : Gesture
{
    const float LONG_TAP_START_TIME = .5f, LONG_TAP_END_TIME = 9999;

    float secondsHeld;
    int lastFrame;
    bool over;

    public override GestureType type => GestureType.LongTap;

    public Vector2 position { get; private set; }

    public Vector3 worldPosition { get; private set; }

    /// <summary>Whether the press has turned into a drag, or another finger has joined.</summary>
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

        // If frames were skipped, another gesture may have handled this press.
        bool isTaken = Clock.Frame > lastFrame + 1;
        bool isTooLong = secondsHeld >= LONG_TAP_END_TIME;
        over |= IsInterrupted || isTaken || isTooLong || touch.state != MapTouchState.Touching;
        lastFrame = Clock.Frame;
        secondsHeld += Clock.Delta;
        return !over && secondsHeld >= LONG_TAP_START_TIME && !HitsListener(worldPosition);
    }
}
