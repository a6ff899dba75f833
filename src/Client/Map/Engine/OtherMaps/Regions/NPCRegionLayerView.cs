namespace Skeln.Map;

/// <summary>Shows each grid as a plane in the colours of its bands. The planes are hidden until <see cref="Show"/> is called.</summary>
public sealed class NPCRegionLayerView : MapLayerView
{
    readonly NPCRegionLayerData data;
    readonly List<GridPlane> layers = [];

    public NPCRegionLayerView(NPCRegionLayerData data) : base(data, loadsLater: false)
    {
        this.data = data;
        for (int i = 0; i < data.layers.Count; i++) AddLayer(i);
    }

    public void AddLayer(int layerIndex)
    {
        var layer = data.layers[layerIndex];
        layers.Add(new(root, layer.corner, layer.width, layer.height, layer.size.X, layer.size.Y) { active = false });
        RefreshTexture(layerIndex);
    }

    public void RemoveLayer(int layerIndex)
    {
        layers[layerIndex].OnDestroy();
        layers.RemoveAt(layerIndex);
    }

    public void Show(int layerIndex, bool visible)
    {
        if ((uint)layerIndex < layers.Count) layers[layerIndex].active = visible;
    }

    /// <summary>Must be called after cells or bands have changed.</summary>
    public void RefreshTexture(int layerIndex)
    {
        var layer = data.layers[layerIndex];
        layers[layerIndex].Refresh(
            Rect2D.Grid(layer.width, layer.height), (x, y) => layer.GetNPCRegionTemplateByCoord(x, y)?.color ?? default);
    }

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public override void OnDestroy()
    {
        foreach (var plane in layers) plane.OnDestroy();
        layers.Clear();
        base.OnDestroy();
    }
}
