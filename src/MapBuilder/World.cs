using Skeln.Map;
using Skeln.Map.config;
using ModelTemplate = Skeln.Map.config.ModelTemplate;

namespace MapBuilder;

/// <summary>Creates the files of the main map, which has 7200 x 7200 units, 40 x 40 tiles and eleven levels of detail.</summary>
sealed partial class World(WorldPlan plan, LandSource land, LandLines lines)
{
    const string DataFolder = "Assets/Res/map/main";

    /// <summary>Template of all ground tiles. The land itself is created from the source files at runtime.</summary>
    const string LandTemplate = "Assets/Res/map/ground/land.template";

    /// <summary>The id of the only kind of ground.</summary>
    const int GroundKind = 1;

    const int TilesPerSide = 40, TileSize = 180;
    const float Size = TilesPerSide * TileSize;

    /// <summary>Minimum camera height for each level of detail. The last one shows the parchment.</summary>
    static readonly float[] levels = [12, 70, 95, 130, 175, 230, 300, 390, 500, 640, 7190];

    /// <summary>From this level on, the land has fewer and larger pictures.</summary>
    const int FarSceneryLevel = 4;

    /// <summary>The height of the camera above which the ground is one tile, and the camera jumps to the parchment.</summary>
    const float LastLandHeight = 810;

    readonly BlockedGround blocked = new(land, lines, Size);

    /// <summary>The server's file with the areas where building is blocked.</summary>
    public byte[] FreeGround() => blocked.ForServer();

    public byte[] Map()
    {
        var data = new GridwrightData { setting = { dataFolder = DataFolder } };
        var map = data.map;
        map.width = map.height = Size;
        map.groundTileSize = map.frontTileSize = TileSize;

        // More than the height of any picture on the land, so that none pops up at the lower edge of the screen.
        map.backExtendedSize = 20;
        map.farClipOffset = 100;
        map.lodConfig.lods = [.. levels.Select(height => new MapLOD { cameraHeight = height })];

        var rivers = LinesOf("river", firstId: 10000);
        var borders = LinesOf("border", firstId: 20000);
        data.modelTemplates.modelTemplates = [.. rivers.Concat(borders).Select(line => line.Template)];
        map.mapLayers = [Ground(), Levels(), Rivers(rivers), Borders(borders), Front()];

        data.terrainTemplateManager.groups =
        [
            new() { id = GroundKind, templatePaths = [.. Enumerable.Range(0, TerrainTemplateGroup.WholeTile + 1).Select(Shape)] },
        ];
        data.globalObstacleManager = blocked.ForClient();
        return MapBinaryImporterManager.Save(data);
    }

    public static DetailSpriteFile GrassSprites() => Grass.Sprites(TilesPerSide, TileSize);

    /// <summary>The ground's last level: one tile for the whole world.</summary>
    public byte[] FarGround() => new TerrainLODData
    {
        paths = [LandTemplate],
        grids = [new() { rows = 1, cols = 1, tiles = [new(default, 0)] }],
        settings = [new(LastLandHeight, TilesPerSide, TilesPerSide)],
    }.Save();

    /// <summary>The templates of all lines on the land, by their paths.</summary>
    public IEnumerable<(string Path, string Text)> LineTemplates() =>
        lines.All.Select(line => (PathOf(line.Name), lines.Template(line.Kind, line.Points, CenterOf(line.Points).XZ)));

    /// <summary>Roads and their bridges.</summary>
    public byte[] Roads() => new SplineFile
    {
        Objects = [.. lines.All.Where(line => line.Kind is "road" or "bridge").Select(line => new SplineFile.Spline
        {
            Bounds = LandLines.BoundsOf(line.Points),
            TemplatePath = PathOf(line.Name),
            Position = CenterOf(line.Points),
        })],
        Levels = LandLevels,
    }.Save();

    /// <summary>The file with all objects on the tiles of <see cref="Front"/>.</summary>
    /// <param name="templates">Folder with the templates of these objects.</param>
    public byte[] Scenery(string templates)
    {
        var scenery = new Scenery(plan, land, lines);
        List<OptimizedTileData> tiles = [];
        int[] cells = new int[TilesPerSide * TilesPerSide];
        for (int i = 0; i < cells.Length; i++)
        {
            var levelsOfTile = scenery.TileAt(new Vector2(i % TilesPerSide, i / TilesPerSide) * TileSize, TileSize);
            if (levelsOfTile is [])
            {
                cells[i] = -1;
                continue;
            }

            cells[i] = tiles.Count;
            var tile = new OptimizedTileData(tiles.Count);
            tile.objectsOfEachLOD.AddRange(levelsOfTile);
            tiles.Add(tile);
        }

        return new OptimizedTileFile { templates = { infos = scenery.TemplatesIn(templates) }, tiles = [.. tiles], cells = cells }.Save();
    }

    /// <summary>Returns all lines of one kind as objects on the map, each with its own template.</summary>
    List<PlacedLine> LinesOf(string kind, int firstId)
    {
        List<PlacedLine> placed = [];
        int nextId = firstId;
        foreach (var (name, _, points) in lines.All.Where(line => line.Kind == kind))
        {
            var bounds = new Bounds(default, LandLines.BoundsOf(points).Size.OnGround);
            var template = new ModelTemplate { id = nextId++, templatePath = PathOf(name), bounds = bounds };
            placed.Add(new(nextId++, template, CenterOf(points)));
        }

        return placed;
    }

    static string PathOf(string line) => $"{DataFolder}/Lines/{line}.template";

    static Vector3 CenterOf(Vector2[] points) => LandLines.BoundsOf(points).Center.OnGround;

    /// <summary>The template of a shape of ground. Only whole tiles are used.</summary>
    static TemplateSubGroup Shape(int shape) => new() { templatePath = shape == TerrainTemplateGroup.WholeTile ? LandTemplate : "" };

    sealed record PlacedLine(int Id, ModelTemplate Template, Vector3 Position);
}
