using Skeln.Map;

namespace Skeln;

public interface IMapLodChangeHandler
{
    void OnLodChange(int lod, float cameraHeight);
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
