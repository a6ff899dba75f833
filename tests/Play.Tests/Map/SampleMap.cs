using Skeln.Map;
using Skeln.Map.config;
using LODLayerData = Skeln.Map.config.LODLayerData;

namespace Testing;

/// <summary>
/// A small map with features that the game's own map doesn't use. It is built in memory and replaces the main map. Its templates are plain
/// sheets in the colour named by their path, such as "sheet/CB3A2D/60x60", or show one half of a two-coloured picture.
/// </summary>
sealed class SampleMap(GridwrightData data) : IMapResourceMgr
{
    public const float Size = 600;

    const string Folder = "Sample/";

    readonly MapResourceMgrImpl game = new();
    readonly byte[] file = MapBinaryImporterManager.Save(data);
    readonly Dictionary<string, SceneObject> sheets = [];

    /// <summary>Builds and shows a map, with the camera at a height that shows all of it.</summary>
    public static void Run(Action<GridwrightData> build, Action<WorldMap> test) => WorldMap.Run(map =>
    {
        var data = new GridwrightData
        {
            setting = { dataFolder = "Sample" },
            map = { width = Size, height = Size, lodConfig = { lods = [new() { cameraHeight = 12 }, new() { cameraHeight = 700 }] } },
        };
        data.map.mapLayers = [new LODLayerData { id = 1, name = MapCoreDef.MAP_LAYER_NODE_LOD, mapWidth = Size, mapHeight = Size }];
        Settings.Clear();
        Files.Clear();
        build(data);

        MapMgr.UnloadMap();
        MapModule.InitEditor(
            new(JsonHelper.ParseObject(Content.Read(MapDef.MAP_CONFIG_RES)), new SampleMap(data), new MapTouchManagerProxy()));
        Assert.True(MapMgr.LoadMap("main", 0, 0));
        map.GoTo(Size / 2, Size / 2, 650);
        test(map);
    }, window: true);

    /// <summary>Updates the view of a layer that the map doesn't update itself.</summary>
    public static void Look(WorldMap map, string layer)
    {
        map.Map.GetMapLayer(layer)!.UpdateViewport(map.Map.viewport, map.Map.GetZoom());
        map.Game.Frames(2);
    }

    public static string ColorAt(float x, float z) => Snapshot.OfScreen()[MapMgr.MapCamera!.WorldToScreen(new(x, 0, z)).XY];

    public static string Sheet(string color, float width, float depth) => $"sheet/{color}/{width}x{depth}";

    /// <summary>
    /// Path of a sheet whose picture has two colours. It shows the left half, unless it is given another part of the atlas.
    /// </summary>
    public static string Atlas(string left, string right, float width, float depth) => $"sheet/{left}-{right}/{width}x{depth}";

    /// <summary>Adds a template for objects of the map file.</summary>
    public static int Template(GridwrightData data, string path, float width, float depth)
    {
        int id = 1000 + data.modelTemplates.modelTemplates.Length;
        data.modelTemplates.modelTemplates =
            [.. data.modelTemplates.modelTemplates, new()
            {
                id = id,
                templatePath = path,
                bounds = Bounds.Between(default, new(width, 0, depth)),
            }];
        return id;
    }

    /// <summary>Optional settings files, by name.</summary>
    public static Dictionary<string, DataAsset> Settings { get; } = [];

    /// <summary>Further map files, by their path in the map's folder.</summary>
    public static Dictionary<string, byte[]> Files { get; } = [];

    public bool Exists(string assetPath) =>
        assetPath.StartsWith("sheet/") || Settings.ContainsKey(Path.GetFileName(assetPath)) || game.Exists(assetPath);

    public T? LoadResource<T>(string path) where T : EngineObject =>
        Settings.TryGetValue(Path.GetFileName(path), out var setting) ? (T)(EngineObject)setting : game.LoadResource<T>(path);

    public SceneObject? LoadSceneObject(string path) =>
        path.StartsWith("sheet/") ? LoadTemplate(path)!.Clone() : game.LoadSceneObject(path);

    public Texture? LoadTexture(string path) =>
        path.StartsWith(Folder) && Files.TryGetValue(path[Folder.Length..], out byte[]? picture)
            ? Texture.Decode(picture)
            : game.LoadTexture(path);

    public byte[]? LoadTextBytes(string assetPath) => assetPath.EndsWith(MapCoreDef.MAP_DATA_FILE_NAME)
        ? file
        : assetPath.StartsWith(Folder)
            && Files.TryGetValue(assetPath[Folder.Length..], out byte[]? known) ? known : game.LoadTextBytes(assetPath);
    public Stream? LoadTextStream(string assetPath) => game.LoadTextStream(assetPath);
    public void UnloadText(string assetPath) => game.UnloadText(assetPath);

    public Material? LoadMaterial(string path)
    {
        if (!path.StartsWith("sheet/")) return game.LoadMaterial(path);

        Color[] colors = [.. path.Split('/')[1].Split('-').Select(color => Color.Parse("#" + color))];
        if (colors is [var only]) return new(Shader.Find("Gridwright/ColorNoDepthTest")!) { Color = only };

        var halves = new Texture(2, 1) { Smooth = false };
        halves.SetPixels(
            [.. colors.SelectMany(color => (byte[])[(byte)(255 * color.R), (byte)(255 * color.G), (byte)(255 * color.B), 255])]);
        return new(Shader.Find("Gridwright/DiffuseTransparent")!) { MainTexture = halves };
    }

    public SceneObject? LoadTemplate(string path)
    {
        if (!path.StartsWith("sheet/")) return game.LoadTemplate(path);
        if (sheets.TryGetValue(path, out var known) && known != null) return known;

        float[] size = [.. path.Split('/')[2].Split('x').Select(float.Parse)];
        var sheet = new SceneObject(path) { Active = false };
        var renderer = sheet.Add<MeshRenderer>();
        renderer.Mesh = new("Sheet")
        {
            Vertices = [default, new(0, 0, size[1]), new(size[0], 0, size[1]), new(size[0], 0, 0)],
            Uv = [default, new(0, 1), new(.5f, 1), new(.5f, 0)],
            Uv2 = [new(.5f, 0), new(.5f, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        renderer.Material = LoadMaterial(path);
        return sheets[path] = sheet;
    }
}
