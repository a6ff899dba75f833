/*
 * Lays a grid of square cells over the layer's area and passes additions and removals to the data,
 * which reports changes of visibility to the view. Load must run first, since AddObject and
 * RemoveObject need the data it creates.
 */
namespace Skeln.Map;

/// <summary>Objects that can be added and removed at runtime.</summary>
public sealed class DynamicObjectLayer : MapDataLayer<DynamicObjectLayerData, DynamicObjectLayerView>
{
    const float RegionSize = 60;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.ModelLayerData record) return;

        // Rounded up so that the far edge is covered too: a width of 130 gives 3 columns.
        int cols = (int)MathF.Ceiling(record.width / RegionSize);
        int rows = (int)MathF.Ceiling(record.height / RegionSize);
        var origin = OriginOf(record, setting);
        var header = new MapLayerDataHeader(record.id, record.name, rows, cols, RegionSize, RegionSize, GridType.Rectangle, origin);
        mLayerData = new(header, MapLayerLODConfig.From(record.config));
        mLayerView = new(mLayerData) { active = record.active };
        mLayerData.SetObjectActiveStateChangeCallback(mLayerView.OnObjectActiveStateChange);
        Map.currentMap!.AddMapLayer(this);
    }

    public void AddObject(IDynamicObjectData objectData) => mLayerData!.AddObject(objectData);

    /// <returns>False for an unknown id.</returns>
    public bool RemoveObject(int objectID) => mLayerData!.RemoveObject(objectID);
}
