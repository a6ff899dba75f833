/*
 * Listens to the map's zoom event while enabled and switches the renderers below the object by
 * comparing the camera's height with a limit.
 */
namespace Skeln.Map;

/// <summary>Hides its object and everything below it from a certain camera height on.</summary>
public sealed class HideAtHeight : Component
{
    public float hideHeight;

    Renderer[]? renderers;
    /// <summary>
    /// Kept so that OnDisable unsubscribes from the same map, even if the current one has changed.
    /// </summary>
    Map? map;

    protected override void OnEnable()
    {
        renderers ??= SceneObject.AllBelow<Renderer>(inactive: true);
        map = Map.currentMap;
        map?.ZoomChangeEvent += OnZoomChange;
        OnZoomChange(0);
    }

    protected override void OnDisable() => map?.ZoomChangeEvent -= OnZoomChange;

    void OnZoomChange(float zoom)
    {
        // With a hideHeight of 50, a camera at exactly 50 already hides the object.
        bool isSeen = MapCameraMgr.MapCamera is not { } cameras || cameras.transform.Position.Y < hideHeight;
        foreach (var renderer in renderers!)
            if (renderer != null) renderer.Enabled = isSeen;
    }
}
