using Skeln.Map;

namespace Skeln;

/// <summary>Two quick presses at the same position, recognised at the second. If that fails, the next press is a new first one.</summary>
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
