/*
 * Turns the river records of a map layer into objects of a quadtree layer and shows them with
 * views that add one more condition for hiding. Load passes the rivers and a RiverLayerView to
 * Build, and that view creates a RiverView for each object.
 */
namespace Skeln.Map;

/// <summary>The rivers. Each of them may be hidden at a different level.</summary>
public sealed class RiverLayer : ModelLayer
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.RiverLayerData record) return;

        var data = new QuadTreeObjectLayerData(
            HeaderOf(record, record.width, record.height, setting), MapLayerLODConfig.From(record.config));
        Build(data, new RiverLayerView(data), record.active, record.objects.Select(river => RiverOf(river, data.layerOffset)));
    }

    /// <summary>
    /// Stored positions are relative to the layer, so its offset is added. Without a template, the
    /// result is null instead of a river.
    /// </summary>
    static RiverData? RiverOf(config.RiverData record, Vector3 origin) => TemplateOf(record) is { } template
        ? new(record.id, template, record.hideLOD, record.position + origin, record.rotation, record.scale)
        : null;
}

/// <param name="hideLOD">An additional level at which this river is hidden; -1 for none.</param>
public sealed class RiverData(int id, ModelTemplate template, int hideLOD, Vector3 position, Quaternion rotation, Vector3 scale)
    : ModelData(id, 0, position, rotation, scale, template, calculateBounds: true)
{
    public int hideLOD { get; } = hideLOD;
}

public sealed class RiverLayerView(MapObjectLayerData layerData) : ModelLayerView(layerData)
{
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new RiverView(data, this);
}

public sealed class RiverView(IMapObjectData data, MapLayerView layerView) : LODModelView(data, layerView)
{
    /// <summary>
    /// Compares for equality, so a river with hideLOD 2 is hidden by it at level 2, but not at 3.
    /// Data of another type never matches.
    /// </summary>
    protected override bool IsHidden => base.IsHidden || (Data as RiverData)?.hideLOD == layerView.layerData.currentLOD;
}
