namespace Skeln.Map;

/// <summary>Adds a simulated second finger to a single touch, for tests with a mouse. The game never uses it.</summary>
public sealed class MapTouchHijacker2Touches : IMapTouchHijacker
{
    /// <summary>
    /// Static: the second finger doesn't move. Dynamic: it copies the first finger's movement along the line between them.
    /// </summary>
    public enum VirtualTouchMoveType { Static, Dynamic }

    VirtualTouch? virtualTouch;

    public VirtualTouchMoveType moveType { get; set; } = VirtualTouchMoveType.Dynamic;

    /// <summary>In screen pixels.</summary>
    public Vector2 virtualTouchStartPos { get; set; }

    public int GetTouchCount(IMapTouchManager touchManager) => touchManager.touchCount == 1 ? 2 : touchManager.touchCount;

    public IMapTouch GetTouch(IMapTouchManager touchManager, int index) =>
        touchManager.touchCount == 1 && index != 0 && virtualTouch != null ? virtualTouch : touchManager.GetTouch(index);

    public void Update(IMapTouchManager touchManager)
    {
        if (touchManager.touchCount != 1)
        {
            virtualTouch = null;
            return;
        }

        var real = touchManager.GetTouch(0);
        virtualTouch ??= new();
        if (real.state == MapTouchState.Touch)
            virtualTouch.AddPosition(virtualTouchStartPos);
        else if (real.state == MapTouchState.Touching && moveType == VirtualTouchMoveType.Dynamic)
            Follow(virtualTouch, real);

        virtualTouch.state = real.state;
        virtualTouch.alive = true;
    }

    static void Follow(VirtualTouch touch, IMapTouch real)
    {
        var move = real.position - real.lastPosition;
        if (move == default) return;

        var towards = (real.position - touch.position).Unit;
        touch.AddPosition(touch.position + towards * Vector2.Dot(towards, move));
    }
}

/// <summary>A simulated touch without a real finger.</summary>
public sealed class VirtualTouch() : TrackedTouch(finger: 0);
