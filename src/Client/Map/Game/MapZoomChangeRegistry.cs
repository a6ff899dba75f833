using Skeln.Map;

namespace Skeln;

public interface IMapZoomChangeHandler
{
    void OnZoomChanged(float zoom);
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
