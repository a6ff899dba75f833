namespace Skeln.Map;

/// <summary>Shows roads and other lines on the land, which have a file of their own.</summary>
public sealed class SplineLayer : ModelLayer
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        var map = Map.currentMap!;
        var origin = setting?.origin ?? default;
        var header = new MapLayerDataHeader(
            map.nextCustomObjectID, MapCoreDef.MAP_LAYER_NODE_SPLINE, 1, 1, map.mapWidth, map.mapHeight, GridType.Rectangle, origin);
        string path = $"{map.dataFolder}/{MapCoreDef.MAP_SPLINE_FILE_NAME}";
        var splines = MapModuleResourceMgr.ReadOnce(path) is { } file ? SplineFile.Read(file) : new();
        var data = new QuadTreeObjectLayerData(header, MapLayerLODConfig.From(splines.Levels));
        Build(data, new SplineLayerView(data), isActive: true, splines.Objects.Select(spline => Create(map, spline, origin)));
    }

    static ModelData Create(Map map, SplineFile.Spline spline, Vector3 origin)
    {
        int id = map.nextCustomObjectID;
        var template = map.GetOrCreateModelTemplate(id, spline.TemplatePath, tileModelTemplate: false, preload: false);
        return new(id, 0, spline.Position + origin, Quaternion.Identity, Vector3.One, template, calculateBounds: true);
    }
}

public sealed class SplineLayerView(MapObjectLayerData layerData) : ModelLayerView(layerData)
{
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new LeveledModelView(data, this);
}

/// <summary>The file that says where the lines of a map lie, and which template shows each.</summary>
public sealed class SplineFile
{
    public Spline[] Objects = [];
    public config.MapLayerLODConfig Levels = new() { lodConfigs = [new() { changeZoom = 1, changeZoomThreshold = 0 }] };

    /// <exception cref="InvalidDataException">The file ends too early.</exception>
    public static SplineFile Read(byte[] file)
    {
        var splines = new SplineFile();
        splines.Describe(MapStream.Read(file));
        return splines;
    }

    public byte[] Save() => MapStream.Write(Describe);

    void Describe(MapStream s)
    {
        var version = new Version(1, 0);
        s.Value(ref version);
        s.Items(ref Objects, leastSize: 32, (ref Spline spline) =>
        {
            spline ??= new();
            s.Area(ref spline.Bounds);
            s.Text(ref spline.TemplatePath);
            s.Value(ref spline.Position);
        });
        s.Items(ref Levels.lodConfigs, leastSize: 14, (ref config.MapLayerLODConfigItem level) =>
        {
            if (s.Reads) level = new();
            s.Value(ref level.changeZoom);
            s.Value(ref level.changeZoomThreshold);
            s.Flag(ref level.hideObject);
            s.Value(ref level.shaderLOD);
            s.Flag(ref level.useRenderTexture);
        });
    }

    public sealed class Spline
    {
        public Rect Bounds;
        public string TemplatePath = "";
        public Vector3 Position;
    }
}
