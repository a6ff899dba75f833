using Skeln.Map;

namespace Skeln;

public interface IMapLodChangeHandler
{
    void OnLodChange(int lod, float cameraHeight);
}

/// <summary>Notifies handlers when the map's level of detail changes. They can be added and removed at any time.</summary>
public static class MapLodChangeRegistry
{
    static readonly MapChangeDispatcher<IMapLodChangeHandler, (int Lod, float CameraHeight)> handlers =
        new(static (handler, now) => handler.OnLodChange(now.Lod, now.CameraHeight));

    /// <summary>Can be called repeatedly. Existing handlers remain registered.</summary>
    public static void Init()
    {
        MapMgr.MapLODChangeEvent -= OnLodChange;
        MapMgr.MapLODChangeEvent += OnLodChange;
    }

    public static void DeInit()
    {
        MapMgr.MapLODChangeEvent -= OnLodChange;
        handlers.WipeQueue();
    }

    public static void Register(IMapLodChangeHandler handler) => handlers.AddAction(handler, handler);

    public static void Unregister(IMapLodChangeHandler handler) => handlers.RemoveAction(handler);

    static void OnLodChange(int lod, float height) => handlers.Notify((lod, height));
}
