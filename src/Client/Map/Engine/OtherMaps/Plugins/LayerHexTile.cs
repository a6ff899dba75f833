namespace Skeln.Map;

/// <summary>
/// Shows a grid of coloured hexagonal prisms on the land, loaded from a separate file. The hexagons have a corner at the top, and odd rows
/// are shifted to the right by half a tile. Normally, only tiles in view have a scene object, and none at the second level of detail. From
/// the third on, tiles appear when the level is reached, but not while the camera moves.
/// </summary>
public sealed class LayerHexTile : MapPluginLayerBase
{
    public const int EmptyTile = -1;

    const string FileName = "/hex_tile.bytes";
    const int LodWithoutTiles = 1;

    readonly Dictionary<int, SceneObject> tileSceneObjects = [];
    readonly Dictionary<int, Material> sharedTileMaterials = [];
    int[,] tiles = new int[0, 0];
    Color[] palette = [];
    float tileRadius = 1;
    float prismHeight;
    Mesh? sharedMesh;
    Rect lastViewport = Utils.Nowhere;

    public override int horizontalTileCount => tiles.GetLength(1);
    public override int verticalTileCount => tiles.GetLength(0);

    /// <summary>The distance from the middle of a tile to a corner.</summary>
    public override float tileWidth => tileRadius;

    /// <inheritdoc cref="tileWidth"/>
    public override float tileHeight => tileRadius;

    /// <summary>The colour for each type of tile.</summary>
    public IReadOnlyList<Color> colors => palette;

    /// <summary>The number of tiles in the scene.</summary>
    public int shownTiles => tileSceneObjects.Count;

    Mesh SharedMesh => sharedMesh = sharedMesh.Alive ?? CreatePrism(tileRadius, prismHeight);

    Rect2D AllCells => Rect2D.Grid(horizontalTileCount, verticalTileCount);

    /// <summary>The centre of the first tile. The grid touches both axes of the world.</summary>
    Vector3 Origin => new(HexagonalUtils.Root3 / 2 * tileRadius, 0, tileRadius);

    /// <param name="tileHeight">The height of the prisms.</param>
    /// <param name="colors">One for each kind of tile.</param>
    /// <param name="tiles">The kinds of the tiles, by row and column; null leaves all empty.</param>
    public void Init(int horizontalTileCount, int verticalTileCount, float tileRadius, float tileHeight, Color[] colors, int[,]? tiles)
    {
        this.tileRadius = tileRadius;
        prismHeight = tileHeight;
        palette = colors;
        this.tiles = tiles ?? new int[verticalTileCount, horizontalTileCount];
        if (tiles != null) return;

        for (int y = 0; y < verticalTileCount; y++)
            for (int x = 0; x < horizontalTileCount; x++) this.tiles[y, x] = EmptyTile;
    }

    /// <summary>Changes a tile and shows it, even if it is out of view.</summary>
    public void SetTile(int x, int y, int type)
    {
        if (!IsInGrid(x, y)) return;

        SetTileVisible(x, y, false);
        tiles[y, x] = Math.Max(EmptyTile, type);
        SetTileVisible(x, y, true);
    }

    public void ClearTile(int x, int y) => SetTile(x, y, EmptyTile);

    public void SetTileVisible(int x, int y, bool visible)
    {
        if (!IsInGrid(x, y)) return;

        int key = x + y * horizontalTileCount;
        if (!visible)
        {
            if (tileSceneObjects.Remove(key, out var hidden)) hidden.Alive?.Destroy();
        }
        else if (tiles[y, x] != EmptyTile && !tileSceneObjects.ContainsKey(key))
        {
            tileSceneObjects[key] = CreateTile(x, y);
        }
    }

    public Vector3 FromCoordinateToLocalPosition(int x, int y) => HexagonalUtils.CenterOf(x, y, tileRadius);
    public Vector3 FromCoordinateToWorldPosition(int x, int y) => FromCoordinateToLocalPosition(x, y) + Origin;

    public Vector2Int FromWorldPositionToCoordinate(Vector3 position) => HexagonalUtils.TileAt(position - Origin, tileRadius);

    public Rect2D GetViewRect(Rect viewport)
    {
        var first = FromWorldPositionToCoordinate(viewport.Min.OnGround);
        var last = FromWorldPositionToCoordinate(viewport.Max.OnGround);
        return new(first.X, first.Y, last.X, last.Y);
    }

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        var before = GetViewRect(lastViewport);
        var now = GetViewRect(newViewport);
        lastViewport = newViewport;
        if (UpdateLODStatus(newCameraZoom))
        {
            bool hasTiles = mCurrentLOD != LodWithoutTiles;
            Show(hasTiles ? now : before, except: Rect2D.empty, hasTiles);
            return true;
        }

        Show(before, except: now, visible: false);
        if (mCurrentLOD == 0) Show(now, except: before, visible: true);
        return false;
    }

    public override void RefreshObjectsInViewport() { }

    public override void LoadGameData()
    {
        CreateSceneObject(nameof(LayerHexTile));
        if (MapModuleResourceMgr.ReadOnce(Map.currentMap!.dataFolder + FileName) is { } file)
            Describe(MapStream.Read(file));
        Map.currentMap!.AddMapLayer(this);
    }

    public override void SaveGameData(string folder) => File.WriteAllBytes(folder + FileName, MapStream.Write(Describe));

    public override void SaveEditorData(string folder) => File.WriteAllBytes(EditorFileIn(folder), MapStream.Write(Describe));

    /// <summary>Loads the editor's file and shows all tiles, even those out of view.</summary>
    public override bool LoadEditorData(string folder)
    {
        string path = EditorFileIn(folder);
        if (!MapModuleResourceMgr.Exists(path)) return false;

        CreateSceneObject(nameof(LayerHexTile));
        if (MapModuleResourceMgr.ReadOnce(path) is not { } file) return false;

        Describe(MapStream.Read(file));
        Show(AllCells, except: Rect2D.empty, visible: true);
        return true;
    }

    public override void OnDestroy()
    {
        foreach (var tile in tileSceneObjects.Values) tile.Alive?.Destroy();
        foreach (var material in sharedTileMaterials.Values) material.Destroy();
        tileSceneObjects.Clear();
        sharedTileMaterials.Clear();
        sharedMesh.Alive?.Destroy();
        sharedMesh = null;
    }

    string EditorFileIn(string folder) => $"{folder}/{pluginLayerInfo?.editorSaveFileName}";

    bool IsInGrid(int x, int y) => x >= 0 && x < horizontalTileCount && y >= 0 && y < verticalTileCount;

    void Show(Rect2D area, Rect2D except, bool visible)
    {
        foreach (var (x, y) in area.GetIntersection(AllCells))
            if (!except.Contains(x, y)) SetTileVisible(x, y, visible);
    }

    SceneObject CreateTile(int x, int y)
    {
        var tile = new SceneObject("HexTile", sceneObject);
        tile.Transform.Position = FromCoordinateToWorldPosition(x, y);
        var renderer = tile.Add<MeshRenderer>();
        renderer.Mesh = SharedMesh;
        renderer.Material = MaterialOf(tiles[y, x]);
        return tile;
    }

    /// <summary>Returns the material that all tiles of a type share.</summary>
    Material MaterialOf(int type)
    {
        if (sharedTileMaterials.TryGetValue(type, out var cached)) return cached;

        var material = new Material(Shader.Find("Unlit/Color")!) { Color = palette.ElementAtOrDefault(type) };
        sharedTileMaterials[type] = material;
        return material;
    }

    /// <summary>Creates the mesh of a tile. Top and bottom are triangle fans around their centre, connected by six walls.</summary>
    static Mesh CreatePrism(float radius, float height)
    {
        const int corners = 6, top = corners + 1;
        var bottom = Enumerable.Range(0, corners).Select(corner => HexagonalUtils.pointy_hex_corner_xz(default, radius, corner))
            .Prepend(default).ToArray();
        List<int> triangles = [];
        for (int corner = 1; corner <= corners; corner++)
        {
            int next = corner % corners + 1;
            triangles.AddRange([0, corner, next]);
            triangles.AddRange([top + next, top + corner, top]);
            triangles.AddRange([corner, top + corner, top + next, corner, top + next, next]);
        }

        Vector3[] vertices = [.. bottom, .. bottom.Select(point => point with { Y = height })];
        return new("HexTile") { Vertices = vertices, Triangles = [.. triangles] };
    }

    /// <summary>Reads or writes the layer's file.</summary>
    void Describe(MapStream file)
    {
        int version = 1, columns = horizontalTileCount, rows = verticalTileCount;
        file.Value(ref version);
        file.Value(ref columns);
        file.Value(ref rows);
        file.Value(ref tileRadius);
        file.Value(ref prismHeight);
        file.Values(ref palette);

        int[] kinds = [.. tiles.Cast<int>()];
        file.ValuesOf(checked(columns * rows), ref kinds);
        if (file.IsReading)
        {
            tiles = new int[rows, columns];
            Buffer.BlockCopy(kinds, 0, tiles, 0, kinds.Length * sizeof(int));
        }

        DescribeLevels(file);
    }

    void DescribeLevels(MapStream file)
    {
        const int minSize = 17;
        config.MapLayerLODConfigItem[] levels = [.. lodConfig!.lodConfigs.Select(level => level.ToRecord())];
        file.Items(ref levels, minSize, (ref config.MapLayerLODConfigItem level) =>
        {
            if (file.IsReading) level = new();
            file.Value(ref level.changeZoom);
            file.Value(ref level.changeZoomThreshold);
            file.Flag(ref level.hideObject);
            file.Value(ref level.flag);
            file.Text(ref level.name);
        });
        if (file.IsReading) lodConfig = new([.. levels.Select(MapLayerLODConfig.LOD.From)]);
    }
}
