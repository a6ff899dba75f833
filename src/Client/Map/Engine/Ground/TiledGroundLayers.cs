namespace Skeln.Map;

/// <summary>Terrain whose file contains one number per tile: the index of its only template, or 0 for no ground.</summary>
public sealed class SimpleBlendTerrainLayer : BlendTerrainLayer
{
    /// <summary>In maps of this type, these tiles are always stored with the right orientation.</summary>
    protected override Quaternion FarTileRotation => Quaternion.Identity;

    public override bool Resize(float newWidth, float newHeight, bool useLayerOffset) => false;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.SimpleBlendTerrainLayerData record) return;

        IndexedGround.RegisterTemplates(record);
        var blended = IndexedGround.ToBlended(record, record.tiles);
        blended.layerPosition = record.layerPosition;
        base.Load(blended, setting);
    }
}

/// <summary>
/// Like <see cref="SimpleBlendTerrainLayer"/>, but larger areas of the same type are drawn as one block. Tiles whose number is beyond the
/// templates belong to such a block. Its picture is repeated on every tile, and may be part of an atlas.
/// </summary>
public sealed class TileBlockTerrainLayer : BlendTerrainLayer
{
    readonly List<(Rect Area, SceneObject Shown)> blocks = [];

    /// <inheritdoc cref="SimpleBlendTerrainLayer.FarTileRotation"/>
    protected override Quaternion FarTileRotation => Quaternion.Identity;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.TileBlockTerrainLayerData record) return;

        int templates = record.tileTemplatePaths.Length;
        ushort[] single = Array.ConvertAll(record.tiles, tile => tile < templates ? tile : (ushort)0);
        IndexedGround.RegisterTemplates(record);
        base.Load(IndexedGround.ToBlended(record, single), setting);

        var size = new Vector2(record.tileWidth, record.tileHeight);
        foreach (var block in record.tileBlocks)
        {
            string material = record.singleTileTypeAtlasMaterialMappings.GetValueOrDefault(block.singleTileType, "");
            var inAtlas = record.singleTileTypeAtlasUVMappings.GetValueOrDefault(block.singleTileType);
            Rect? picture = inAtlas == null ? null : Utils.CalculateRect(inAtlas.Select(Utils.ToVector3));
            blocks.Add(CreateBlock(block, size, material, picture));
        }
    }

    public override bool Resize(float newWidth, float newHeight, bool useLayerOffset) => false;

    /// <summary>Tiles that belong to a larger block count as well.</summary>
    public override bool HasTile(int x, int y)
    {
        var middle = mLayerData!.FromCoordinateToWorldPositionCenter(x, y).XZ;
        return base.HasTile(x, y) || blocks.Exists(block => block.Area.Contains(middle));
    }

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        bool lodChanged = base.UpdateViewport(newViewport, newCameraZoom);
        bool showsTiles = GetCurrentLOD() < mLayerData!.defaultLODCount;
        foreach (var (area, shown) in blocks)
            shown.Active = showsTiles && Utils.RectOverlap(area, newViewport);
        return lodChanged;
    }

    public override void OnDestroy()
    {
        foreach (var (_, shown) in blocks) shown.Alive?.Get<MeshRenderer>().Mesh.Alive?.Destroy();
        base.OnDestroy();
    }

    /// <param name="picture">The part of the atlas that every tile shows; null if the block has its own picture.</param>
    (Rect, SceneObject) CreateBlock(config.TileBlock block, Vector2 tile, string materialPath, Rect? picture)
    {
        var size = tile * new Vector2(block.width, block.height);
        var shown = new SceneObject("Tile block", mLayerView!.root) { Active = false };
        shown.Transform.LocalPosition = FromCoordinateToWorldPosition(block.minX, block.minY);

        var renderer = shown.Add<MeshRenderer>();
        renderer.Mesh = CreateMesh(block, tile, picture);
        renderer.Material = MapModuleResourceMgr.LoadMaterial(materialPath);
        return (new(shown.Transform.Position.X, shown.Transform.Position.Z, size.X, size.Y), shown);
    }

    /// <summary>Builds the mesh tile by tile, because a picture in an atlas can't repeat by itself.</summary>
    static Mesh CreateMesh(config.TileBlock block, Vector2 tile, Rect? picture)
    {
        var mesh = new Mesh("Tile block");
        var sheets = new GroundSheets();
        var corners = picture is { } part ? GroundSheets.CornersOf(part) : null;
        for (int y = 0; y < block.height; y++)
        {
            for (int x = 0; x < block.width; x++)
                sheets.Add(new(x * tile.X, y * tile.Y, tile.X, tile.Y), corners);
        }

        sheets.Fill(mesh);
        return mesh;
    }
}

/// <summary>Converts terrain whose tiles are plain numbers to the regular format. Each number becomes a type of ground.</summary>
static class IndexedGround
{
    /// <summary>Registers the template for each type with the map.</summary>
    public static void RegisterTemplates(config.IndexedGroundData record)
    {
        var kinds = Map.currentMap!.data.terrainTemplateManager;
        for (int kind = 1; kind < record.tileTemplatePaths.Length; kind++)
            kinds.SetGroupTemplateByID(kind, TerrainTemplateGroup.WholeTile, 0, record.tileTemplatePaths[kind]);
    }

    /// <summary>Creates terrain that consists of whole tiles only.</summary>
    public static config.BlendTerrainLayerData ToBlended(config.IndexedGroundData record, ushort[] tiles) => new()
    {
        id = record.id,
        name = record.name,
        origin = record.origin,
        active = record.active,
        config = record.config,
        rows = record.rows,
        cols = record.cols,
        tileWidth = record.tileWidth,
        tileHeight = record.tileHeight,
        useGeneratedLOD = record.useGeneratedLOD,
        tiles = Array.ConvertAll(tiles, TileOf),
    };

    static config.BlendTerrainTileData? TileOf(ushort kind)
    {
        if (kind == 0) return null;

        return new() { type = kind, index = TerrainTemplateGroup.WholeTile };
    }
}
