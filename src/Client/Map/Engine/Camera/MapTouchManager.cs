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
