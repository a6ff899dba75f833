/*
 * Relays MapMgr's zoom event through one shared dispatcher to whichever handlers are registered,
 * from Init until DeInit.
 */
using Skeln.Map;

namespace Skeln;

public interface IMapZoomChangeHandler
{
    void OnZoomChanged(float zoom);
}

/// <summary>Notifies handlers when the map's zoom changes.</summary>
public static class MapZoomChangeRegistry
{
    static readonly MapChangeDispatcher<IMapZoomChangeHandler, float> handlers = new(static (handler, zoom) => handler.OnZoomChanged(zoom));

    /// <inheritdoc cref="MapLodChangeRegistry.Init"/>
    public static void Init()
    {
        // Removing an absent subscription does nothing, so this keeps a single one when Init is
        // called repeatedly. Without it, Notify would run twice for each change.
        MapMgr.ZoomChangeEvent -= handlers.Notify;
        MapMgr.ZoomChangeEvent += handlers.Notify;
    }

    public static void DeInit()
    {
        MapMgr.ZoomChangeEvent -= handlers.Notify;
        handlers.WipeQueue();
    }

    public static void Register(IMapZoomChangeHandler handler) => handlers.AddAction(handler, handler);

    public static void Unregister(IMapZoomChangeHandler handler) => handlers.RemoveAction(handler);
}
