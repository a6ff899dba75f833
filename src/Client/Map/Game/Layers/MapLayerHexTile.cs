namespace Skeln.Map;

/// <summary>Hands the view to the honeycomb of the current map, if it has one.</summary>
public sealed class MapLayerHexTile(string name, SceneObject layerRootNode) : MapLayerPlugin(name, layerRootNode)
{
    LayerHexTile? mLayerImpl;

    public override int GetCurrentLOD() => mLayerImpl?.GetCurrentLOD() ?? -1;

    public override void OnCurrentMapChange() => mLayerImpl = Map.currentMap?.GetMapLayer(nameof(LayerHexTile)) as LayerHexTile;

    protected override void UpdateImpl() => mLayerImpl?.UpdateViewport(MapMgr.viewport, MapMgr.GetZoom());
}
