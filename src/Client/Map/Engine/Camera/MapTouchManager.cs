namespace Skeln.Map;

/// <summary>Provides the touches for the map.</summary>
public interface IMapTouchManager
{
    /// <summary>The number of touches that the map may react to.</summary>
    int touchCount { get; }

    /// <summary>The number of all touches on the device.</summary>
    int deviceTouchCount { get; }

    /// <summary>The direction in which the arrow keys move the view. Right and up are positive.</summary>
    Vector2 arrows => default;

    /// <summary>The number of pages that the view moves up in this frame.</summary>
    int pages => 0;

    IMapTouch GetTouch(int index);

    /// <summary>Refreshes the touches. The map engine never calls this.</summary>
    void Update();
}

/// <summary>Sits between the map and its touches, and can replace them.</summary>
public interface IMapTouchHijacker
{
    int GetTouchCount(IMapTouchManager touchManager);
    IMapTouch GetTouch(IMapTouchManager touchManager, int index);
    void Update(IMapTouchManager touchManager);
}

/// <summary>Gives access to the touches, for all classes that move the map's camera.</summary>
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

    /// <summary>Must be called once per frame by the owner of the hijacker, before the camera's update.</summary>
    public static void Update() => hijacker?.Update(touchManagerImpl);
}

/// <summary>Used as long as there is no other source. It never has any touches.</summary>
public sealed class DummyTouchManagerImpl : IMapTouchManager
{
    public int touchCount => 0;
    public int deviceTouchCount => 0;
    public IMapTouch GetTouch(int index) => throw new ArgumentOutOfRangeException(nameof(index));
    public void Update() { }
}
