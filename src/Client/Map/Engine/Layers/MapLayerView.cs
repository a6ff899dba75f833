/*
 * Gives a layer a root object in the scene, placed under the root of the current map's view, so
 * that map must exist before a view is created. Subclasses add what is shown and react to zoom
 * changes.
 */
namespace Skeln.Map;

/// <summary>Shows a layer.</summary>
public abstract class MapLayerView
{
    protected MapLayerView(MapLayerData data, bool loadsLater)
    {
        layerData = data;
        asyncLoading = loadsLater;
        root = new(data.name, Map.currentMap!.view.root);
    }

    public SceneObject root { get; }
    public MapLayerData layerData { get; }
    public bool asyncLoading { get; set; }
    public string name => layerData.name;
    /// <summary>
    /// Switches only the root; the active flag of the layer's data is separate and stays as it is.
    /// </summary>
    public virtual bool active { get => root.Active; set => root.Active = value; }

    public virtual void OnDestroy() => root.Destroy();
    public virtual void SetViewSize(float newViewWidth, float newViewHeight) { }
    public abstract void SetZoom(float zoom, bool lodChanged);
    public abstract void ReloadVisibleViews();
}

/// <summary>The view of a layer that has nothing to show.</summary>
public sealed class DummyLayerView(MapLayerData layerData) : MapLayerView(layerData, loadsLater: false)
{
    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }
}
