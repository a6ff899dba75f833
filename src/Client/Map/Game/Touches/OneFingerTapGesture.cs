using Skeln.Map;

namespace Skeln;

/// <summary>A finger pressed and released at almost the same position. Recognised on release.</summary>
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
                return SkelnUIMaskLayer.ConsumeClickAllowed() && !outOfRange && !IsFar(touch);
        }

        return false;
    }

    /// <summary>Whether the touch has moved too far for a tap. Fingers may move further than a mouse.</summary>
    bool IsFar(IMapTouch touch)
    {
        bool isSmallForFinger = Input.IsFinger && !UIInput.IsDrag(pressedPosition, touch.position);
        return !isSmallForFinger && Vector2.Distance(touch.position, pressedPosition) > ValidRange;
    }
}
