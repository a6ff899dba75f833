namespace Skeln.Map;

/// <summary>Hands the view to the honeycomb of the current map, if it has one.</summary>
public sealed class MapLayerHexTile(string name, SceneObject layerRootNode) : MapLayerPlugin(name, layerRootNode)
{
    LayerHexTile? layerImpl;

    public override int GetCurrentLOD() => layerImpl?.GetCurrentLOD() ?? -1;

    public override void OnCurrentMapChange() => layerImpl = Map.currentMap?.GetMapLayer(nameof(LayerHexTile)) as LayerHexTile;

    protected override void UpdateImpl() => layerImpl?.UpdateViewport(MapMgr.viewport, MapMgr.GetZoom());
}
