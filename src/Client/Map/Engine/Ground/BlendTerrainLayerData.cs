namespace Skeln.Map;

/// <summary>A level that is shown from far away. Each of its tiles covers several tiles of the grid.</summary>
public readonly record struct TerrainRenderTextureLODSetting(float cameraHeight, int blockSize, int realBlockSize);

/// <summary>The tiles of the terrain, and which of them are shown. In the last levels, fewer and larger tiles replace the grid.</summary>
public sealed class BlendTerrainLayerData(
    MapLayerDataHeader header, MapLayerLODConfig config, List<ModelData?[,]> otherLODTiles, TerrainRenderTextureLODSetting[] lodSettings)
    : MapObjectLayerData(header, config)
{
    BlendTerrainTileData?[] grid = new BlendTerrainTileData?[header.rows * header.cols];
    Action<ModelData, int, int, int>? onSetActive;

    /// <summary>The area in which tiles are shown.</summary>
    public Rect lastViewport { get; private set; } = Utils.Nowhere;

    /// <summary>The number of levels that show the grid itself.</summary>
    public int defaultLODCount => lodCount - lodSettings.Length;

    public List<ModelData?[,]> otherLODTiles { get; } = otherLODTiles;
    public TerrainRenderTextureLODSetting[] lodSettings { get; } = lodSettings;
    public IReadOnlyList<BlendTerrainTileData?> tiles => grid;

    /// <param name="onSetActive">Receives a tile, its column, row and level.</param>
    public void SetTerrainObjectActiveCallback(Action<ModelData, int, int, int> onSetActive) => this.onSetActive = onSetActive;

    public BlendTerrainTileData? GetTile(int x, int y) => IsInGrid(x, y) ? grid[x + y * horizontalTileCount] : null;

    /// <returns>Whether the level has changed.</returns>
    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        if (FollowZoom(newZoom))
        {
            OnLODChanged(lastLOD, currentLOD, newViewport);
            return true;
        }

        if (newViewport != lastViewport) Replace(CellsIn(newViewport, currentLOD), currentLOD);
        lastViewport = newViewport;
        return false;
    }

    public void OnLODChanged(int oldLOD, int newLOD, Rect newViewport)
    {
        SetActiveIn(CellsIn(lastViewport, oldLOD), Rect2D.empty, active: false, oldLOD);
        SetActiveIn(CellsIn(newViewport, newLOD), Rect2D.empty, active: true, newLOD);
        lastViewport = newViewport;
    }

    /// <summary>Hides all tiles, then shows those in the map's current view.</summary>
    public override void RefreshObjectsInViewport()
    {
        SetActiveIn(CellsIn(lastViewport, currentLOD), Rect2D.empty, active: false, currentLOD);
        lastViewport = Map.currentMap!.viewport;
        SetActiveIn(CellsIn(lastViewport, currentLOD), Rect2D.empty, active: true, currentLOD);
    }

    /// <summary>Whether this is the last level, and a single tile of it covers the whole map.</summary>
    public bool IsOneTileLOD(int lod) =>
        lodSettings.Length > 0 && lod == lodCount - 1 && lodSettings[^1].realBlockSize == horizontalTileCount;

    /// <summary>Adds ground to a tile, creating the tile if necessary. Returns null outside the grid or without a shape.</summary>
    /// <param name="tileIndex">The shape; 0 for none.</param>
    /// <param name="setAbsoluteValue">Whether to replace the tile's shape instead of adding to it.</param>
    /// <param name="changeRandomTile">Whether to choose a random variant of the shape. Ignored if the type of ground changes, or if
    /// <paramref name="setAbsoluteValue"/> is set.</param>
    public BlendTerrainTileData? PushTile(
        int x, int y, int tileIndex, int tileType, int subTypeIndex, bool setAbsoluteValue, bool changeRandomTile, float[]? heights = null,
        bool hasHeightData = false)
    {
        if (tileIndex <= 0 || !IsInGrid(x, y)) return null;

        var existing = GetTile(x, y);
        var tile = existing ?? new(
            Map.currentMap!.nextCustomObjectID, FromCoordinateToWorldPosition(x, y), tileIndex, tileType, subTypeIndex, heights,
            hasHeightData);
        if (setAbsoluteValue)
            tile.Set(tileType, tileIndex, subTypeIndex);
        else
            tile.PushTile(tileIndex, tileType, changeRandomTile);

        tile.SetModelTemplate(TemplateOf(tile));
        if (tile.GetModelTemplate() == null)
            Log.Error($"terrain tile model template {tile.type}_{tile.index} not found");
        if (existing == null) AddObjectData(tile);
        return tile;
    }

    /// <returns>The remaining corners; 0 if no tile is left.</returns>
    public int PopTile(int x, int y, int tileIndex)
    {
        if (GetTile(x, y) is not { } tile) return 0;

        int left = tile.PopTile(tileIndex);
        var template = left > 0 ? TemplateOf(tile) : null;
        if (template == null)
        {
            RemoveObjectData(tile.id);
            return 0;
        }

        tile.SetModelTemplate(template);
        return left;
    }

    public void ClearTile(int x, int y)
    {
        if (GetTile(x, y) is { } tile) RemoveObjectData(tile.id);
    }

    /// <summary>
    /// Returns the shape and picture that <see cref="PushTile"/> would give an existing tile, or null if it would do nothing. For an empty
    /// cell, returns the given shape with a random picture.
    /// </summary>
    public (int Index, int SubType)? GetPushTileResult(
        int x, int y, int tileIndex, int tileType, bool changeRandomTile, IReadOnlyCollection<int>? excludedTileIndices)
    {
        if (tileIndex <= 0 || !IsInGrid(x, y)) return null;

        return GetTile(x, y)?.GetPushTileResult(tileIndex, tileType, changeRandomTile, excludedTileIndices)
            ?? (tileIndex, BlendTerrainTileData.CalculateSubTypeIndex(tileType, tileIndex));
    }

    /// <summary>
    /// Hides all tiles and makes the grid a square with this many cells per side. Its contents stay in the centre, and tiles beyond the new
    /// edges are removed.
    /// </summary>
    public void Resize(int newSize, bool useLayerOffset)
    {
        SetActiveIn(CellsIn(lastViewport, currentLOD), Rect2D.empty, active: false, currentLOD);
        lastViewport = Utils.Nowhere;

        int right = (newSize - horizontalTileCount) / 2;
        int up = (newSize - verticalTileCount) / 2;
        var moved = new BlendTerrainTileData?[newSize * newSize];
        for (int i = 0; i < grid.Length; i++)
        {
            if (grid[i] is not { } tile) continue;

            int x = i % horizontalTileCount + right;
            int y = i / horizontalTileCount + up;
            if ((uint)x < newSize && (uint)y < newSize)
                moved[x + y * newSize] = tile;
            else
                RemoveObjectData(tile.id);
        }

        grid = moved;
        horizontalTileCount = newSize;
        verticalTileCount = newSize;

        var map = Map.currentMap!;
        layerOffset = useLayerOffset
            ? new((map.mapWidth - tileWidth * newSize) / 2, 0, (map.mapHeight - tileHeight * newSize) / 2)
            : default;
        for (int i = 0; i < grid.Length; i++)
        {
            if (grid[i] is { } tile)
                SetObjectPosition(tile.id, FromCoordinateToWorldPosition(i % newSize, i / newSize));
        }
    }

    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius) => throw new NotSupportedException();
    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) { }

    public override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var tile in otherLODTiles.SelectMany(grid => grid.Cast<ModelData?>()))
            Map.currentMap?.DestroyObject(tile);
    }

    protected override bool IsAbleToAdd(IMapObjectData objectData) => true;

    protected override void OnAddObjectData(IMapObjectData objectData)
    {
        // Uses the centre of the tile, because rounding might put its corner into the previous tile.
        var (x, y) = FromWorldPositionToCoordinate(objectData.GetPosition() + new Vector3(tileWidth, 0, tileHeight) / 2);
        grid[x + y * horizontalTileCount] = objectData as BlendTerrainTileData;
        bool isSeen = !isLoading && currentLOD < defaultLODCount && CellsIn(Map.currentMap!.viewport, currentLOD).Contains(x, y);
        SetObjectActiveImpl(objectData, isSeen);
    }

    protected override void OnRemoveObjectData(IMapObjectData objectData)
    {
        int cell = Array.IndexOf(grid, objectData);
        if (cell >= 0) grid[cell] = null;
    }

    ModelTemplate? TemplateOf(BlendTerrainTileData tile)
    {
        var map = Map.currentMap!;
        string? path = map.data.terrainTemplateManager.GetTemplateByID(tile.type, tile.index, tile.subTypeIndex);
        return map.GetOrCreateModelTemplate(tile.id, path, tileModelTemplate: false, MapModule.preloadGroundLayerTile);
    }

    bool IsInGrid(int x, int y) => (uint)x < horizontalTileCount && (uint)y < verticalTileCount;

    /// <summary>Shows these cells instead of the current ones. Only affects tiles that leave or enter the view.</summary>
    void Replace(Rect2D cells, int lod)
    {
        var before = CellsIn(lastViewport, lod);
        if (before == cells) return;

        SetActiveIn(before, cells, active: false, lod);
        SetActiveIn(cells, before, active: true, lod);
    }

    void SetActiveIn(Rect2D cells, Rect2D except, bool active, int lod)
    {
        foreach (var (x, y) in cells)
        {
            if (except.Contains(x, y) || LODTile(lod, x, y) is not { } tile) continue;

            if (tile is BlendTerrainTileData)
                SetObjectActiveImpl(tile, active);
            else
                tile.SetObjActive(active);

            onSetActive?.Invoke(tile, x, y, lod);
        }
    }

    ModelData? LODTile(int lod, int x, int y) => lod < defaultLODCount
        ? GetTile(x, y)
        : otherLODTiles[lod - defaultLODCount][y, x];

    /// <summary>Returns the cells of a level's grid in an area. This includes larger tiles just beyond its upper and right edge.</summary>
    Rect2D CellsIn(Rect viewport, int lod)
    {
        if (lod < defaultLODCount) return CellsIn(viewport);

        var largeTiles = otherLODTiles[lod - defaultLODCount];
        var block = new Vector2(tileWidth, tileHeight) * lodSettings[lod - defaultLODCount].realBlockSize;
        var min = (viewport.Min - layerOffset.XZ) / block;
        var max = (viewport.Max - layerOffset.XZ) / block;
        var cells = new Rect2D((int)MathF.Floor(min.X), (int)MathF.Floor(min.Y), (int)MathF.Ceiling(max.X), (int)MathF.Ceiling(max.Y));
        return cells.GetIntersection(Rect2D.Grid(columns: largeTiles.GetLength(1), rows: largeTiles.GetLength(0)));
    }
}
