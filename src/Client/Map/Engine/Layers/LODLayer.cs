/*
 * Turns a stored record into a layer with a single map-sized cell and adds it to the current map.
 * Load must have accepted a record before the levels can be copied, because it creates the layer
 * data.
 */
namespace Skeln.Map;

/// <summary>A layer without objects that only tracks the level of detail for the camera height.</summary>
public sealed class LODLayer : MapDataLayer<LODLayerData, DummyLayerView>
{
    /// <summary>
    /// Assignments are ignored, so the layer can't be switched off.
    /// </summary>
    public override bool active { get => true; set { } }

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.LODLayerData record) return;

        var origin = OriginOf(record, setting);
        var header = new MapLayerDataHeader(record.id, record.name, 1, 1, record.mapWidth, record.mapHeight, GridType.Rectangle, origin);
        mLayerData = new(header, MapLayerLODConfig.From(record.config));
        mLayerView = new(mLayerData);
        Map.currentMap!.AddMapLayer(this);
    }

    /// <summary>Copies the levels of the map to this layer.</summary>
    public void CopyFromMapLODSetting()
    {
        var levels = Map.currentMap!.data.lodManager;
        // Replaces the whole configuration from the record. With three map levels, the entries are
        // numbered 0, 1 and 2.
        mLayerData!.lodConfig = new(
        [
            .. Enumerable.Range(0, levels.lodCount).Select(i => new MapLayerLODConfig.LOD(levels.GetLOD(i)!.name, i, 0)),
        ]);
    }
}

public sealed class LODLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : MapLayerData(header, config)
{
    public override void OnDestroy() { }
    public override void RefreshObjectsInViewport() { }
    /// <summary>
    /// The viewport is ignored; the result comes from SetZoom alone.
    /// </summary>
    public override bool UpdateViewport(Rect newViewport, float newZoom) => SetZoom(newZoom);
    public override bool Contains(int objectID) => false;
}
