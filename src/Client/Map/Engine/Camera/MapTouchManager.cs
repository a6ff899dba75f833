namespace Skeln.Map;

/// <summary>Where the map gets its touches from. They stay the same within a frame.</summary>
public interface IMapTouchManager
{
    /// <summary>The touches that the map may react to.</summary>
    int touchCount { get; }

    /// <summary>All touches on the device.</summary>
    int deviceTouchCount { get; }

    /// <summary>Where the arrow keys lead the map; right and up are positive.</summary>
    Vector2 arrows => default;

    /// <summary>How many pages the map goes up in this frame.</summary>
    int pages => 0;

    IMapTouch GetTouch(int index);

    /// <summary>Called once a frame by its owner.</summary>
    void Update();
}

/// <summary>Stands between the map and its touches, and may show it others instead.</summary>
public interface IMapTouchHijacker
{
    int GetTouchCount(IMapTouchManager touchManager);
    IMapTouch GetTouch(IMapTouchManager touchManager, int index);
    void Update(IMapTouchManager touchManager);
}

/// <summary>The touches, for all that moves the map's camera.</summary>
public static class MapTouchManager
{
    static IMapTouchManager touchManagerImpl = new DummyTouchManagerImpl();
    static IMapTouchHijacker? hijacker;

    public static int touchCount => hijacker?.GetTouchCount(touchManagerImpl) ?? touchManagerImpl.touchCount;
    public static int deviceTouchCount => touchManagerImpl.deviceTouchCount;
    public static Vector2 arrows => touchManagerImpl.arrows;
    public static int pages => touchManagerImpl.pages;

    public static void SetTouchManagerImpl(IMapTouchManager impl) => touchManagerImpl = impl;
    public static void SetHijacker(IMapTouchHijacker? hijacker) => MapTouchManager.hijacker = hijacker;
    public static IMapTouchHijacker? GetHighjacker() => hijacker;
    public static IMapTouch GetTouch(int index) => hijacker?.GetTouch(touchManagerImpl, index) ?? touchManagerImpl.GetTouch(index);

    /// <summary>Whoever sets a hijacker calls this once a frame, before the camera's update.</summary>
    public static void Update() => hijacker?.Update(touchManagerImpl);
}

/// <summary>No touches.</summary>
public sealed class DummyTouchManagerImpl : IMapTouchManager
{
    public int touchCount => 0;
    public int deviceTouchCount => 0;
    public IMapTouch GetTouch(int index) => throw new ArgumentOutOfRangeException(nameof(index));
    public void Update() { }
}

/// <summary>A touch that no finger makes.</summary>
public sealed class VirtualTouch() : TrackedTouch(finger: 0);

/// <summary>Adds a second finger to a single one, so that a mouse can pinch.</summary>
public sealed class MapTouchHijacker2Touches : IMapTouchHijacker
{
    /// <summary>Static: the second finger rests. Dynamic: it follows the first one's way towards it or from it.</summary>
    public enum VirtualTouchMoveType { Static, Dynamic }

    VirtualTouch? virtualTouch;

    public VirtualTouchMoveType moveType { get; set; } = VirtualTouchMoveType.Dynamic;

    /// <summary>In pixels of the screen.</summary>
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
