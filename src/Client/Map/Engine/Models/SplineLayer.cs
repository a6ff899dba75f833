/*
 * Builds a quadtree layer from the map's spline file instead of from the layer record, which is
 * ignored. Load needs a current map, since the folder, size, ids and templates come from it.
 */
namespace Skeln.Map;

/// <summary>Shows roads and other lines on the ground, which are stored in a separate file.</summary>
public sealed class SplineLayer : ModelLayer
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        var map = Map.currentMap!;
        var origin = setting?.origin ?? default;
        var header = new MapLayerDataHeader(
            map.nextCustomObjectID, MapCoreDef.MAP_LAYER_NODE_SPLINE, 1, 1, map.mapWidth, map.mapHeight, GridType.Rectangle, origin);
        string path = $"{map.dataFolder}/{MapCoreDef.MAP_SPLINE_FILE_NAME}";
        // A missing file gives an empty set of splines, so the layer is still built, just without
        // objects.
        var splines = MapModuleResourceMgr.ReadOnce(path) is { } file ? SplineFile.Read(file) : new();
        var data = new QuadTreeObjectLayerData(header, MapLayerLODConfig.From(splines.Levels));
        // Select is lazy, so Create runs while the sequence is enumerated, and a second
        // enumeration would create the models again.
        Build(data, new SplineLayerView(data), isActive: true, splines.Objects.Select(spline => Create(map, spline, origin)));
    }

    static ModelData Create(Map map, SplineFile.Spline spline, Vector3 origin)
    {
        // Kept in a variable because the model and its template request must use the same id.
        int id = map.nextCustomObjectID;
        var template = map.GetOrCreateModelTemplate(id, spline.TemplatePath, tileModelTemplate: false, preload: false);
        return new(id, 0, spline.Position + origin, Quaternion.Identity, Vector3.One, template, calculateBounds: true);
    }
}

public sealed class SplineLayerView(MapObjectLayerData layerData) : ModelLayerView(layerData)
{
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new LODModelView(data, this);
}
