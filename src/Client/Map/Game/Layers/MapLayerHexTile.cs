namespace Skeln.Map;

/// <summary>Passes the view to the hexagonal tiles of the current map, if it has any.</summary>
public sealed class MapLayerHexTile(string name, SceneObject layerRootNode) : MapLayerPlugin(name, layerRootNode)
{
    LayerHexTile? layerImpl;

    public override int GetCurrentLOD() => layerImpl?.GetCurrentLOD() ?? -1;

    public override void OnCurrentMapChange() => layerImpl = Map.currentMap?.GetMapLayer(nameof(LayerHexTile)) as LayerHexTile;

    protected override void UpdateImpl() => layerImpl?.UpdateViewport(MapMgr.viewport, MapMgr.GetZoom());
}
