using Skeln.Map;

namespace Skeln;

public interface IMapLodChangeHandler
{
    void OnLodChange(int lod, float cameraHeight);
}

public interface IMapZoomChangeHandler
{
    void OnZoomChanged(float zoom);
}

/// <summary>Tells all who ask for it when the map's level changes. They may come and go at any time.</summary>
public static class MapLodChangeRegistry
{
    static readonly Dispatcher handlers = new();
    static bool initialized;

    /// <summary>Handlers that registered earlier stay.</summary>
    public static void Init()
    {
        if (initialized) return;

        initialized = true;
        MapMgr.MapLODChangeEvent += OnLodChange;
    }

    public static void DeInit()
    {
        MapMgr.MapLODChangeEvent -= OnLodChange;
        initialized = false;
        handlers.WipeQueue();
    }

    public static void Register(IMapLodChangeHandler handler) => handlers.AddAction(handler, handler);

    public static void Unregister(IMapLodChangeHandler handler) => handlers.RemoveAction(handler);

    static void OnLodChange(int lod, float height)
    {
        handlers.CurrentLod = lod;
        handlers.CurrentCameraHeight = height;
        handlers.Perform();
    }

    sealed class Dispatcher : MapChangeDispatcher<IMapLodChangeHandler>
    {
        public int CurrentLod;
        public float CurrentCameraHeight;

        protected override void InvokeAction(ref LoopNode<IMapLodChangeHandler> node) =>
            node.Action.OnLodChange(CurrentLod, CurrentCameraHeight);
    }
}

/// <summary>Tells all who ask for it when the map's zoom changes.</summary>
public static class MapZoomChangeRegistry
{
    static readonly Dispatcher handlers = new();
    static bool initialized;

    /// <inheritdoc cref="MapLodChangeRegistry.Init"/>
    public static void Init()
    {
        if (initialized) return;

        initialized = true;
        MapMgr.ZoomChangeEvent += OnZoomChanged;
    }

    public static void DeInit()
    {
        MapMgr.ZoomChangeEvent -= OnZoomChanged;
        initialized = false;
        handlers.WipeQueue();
    }

    public static void Register(IMapZoomChangeHandler handler) => handlers.AddAction(handler, handler);

    public static void Unregister(IMapZoomChangeHandler handler) => handlers.RemoveAction(handler);

    static void OnZoomChanged(float zoom)
    {
        handlers.CurrentZoom = zoom;
        handlers.Perform();
    }

    sealed class Dispatcher : MapChangeDispatcher<IMapZoomChangeHandler>
    {
        public float CurrentZoom;

        protected override void InvokeAction(ref LoopNode<IMapZoomChangeHandler> node) => node.Action.OnZoomChanged(CurrentZoom);
    }
}

/// <summary>
/// The camera may stay at one height for hours while things come and go below it, so those who have gone are forgotten without a change.
/// </summary>
abstract class MapChangeDispatcher<T> : LoopActionController<T, LoopNode<T>> where T : class
{
    const int MostGone = 16;

    int gone;
    bool isPerforming;

    public override int AddAction(object? listener, T? action)
    {
        if (gone > MostGone && !isPerforming)
        {
            Resync();
            gone = 0;
        }

        return base.AddAction(listener, action);
    }

    public override void Perform()
    {
        isPerforming = true;
        gone = 0;
        base.Perform();
        isPerforming = false;
    }

    public override void RemoveAction(object? listener)
    {
        gone++;
        base.RemoveAction(listener);
    }
}
