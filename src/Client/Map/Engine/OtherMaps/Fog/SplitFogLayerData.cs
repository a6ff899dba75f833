namespace Skeln.Map;

/// <summary>
/// The fog over the land, which is opened corner by corner. The number of a tile has one bit for each corner that is still covered. Large
/// areas that have never been opened consist of a few rectangles. A tile in a rectangle has the rectangle's id as its number.
/// </summary>
public sealed class SplitFogLayerData : MapLayerData
{
    /// <summary>The bits of a tile's corners. "High" is the side with the larger y.</summary>
    public const int HighRight = 1, HighLeft = 2, LowRight = 4, LowLeft = 8;

    /// <summary>The bits of all corners. Greater numbers are ids of rectangles.</summary>
    public const int WholeTile = HighRight | HighLeft | LowRight | LowLeft;

    /// <summary>The bit that a corner of the grid has in each of the four tiles around it, row by row.</summary>
    static readonly int[] cornerBits = [HighRight, HighLeft, LowRight, LowLeft];

    readonly int[] tileTypes;
    readonly byte[] maskPixels;
    readonly Dictionary<int, FogRect> rectFogs = [];
    int nextRectID = WholeTile + 1;
    Rect2D visibleCells = Rect2D.empty;
    bool maskDirty;

    public SplitFogLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : base(header, config)
    {
        tileTypes = new int[verticalTileCount * horizontalTileCount];
        maskPixels = new byte[4 * 4 * tileTypes.Length];
        Array.Fill(maskPixels, byte.MaxValue);
        AddRect(AllCells);
    }

    /// <summary>Must be set before the first change.</summary>
    public IFogView View { get; set; } = null!;

    public Rect2D selection { get; private set; } = Rect2D.empty;

    public float fogHeight
    {
        get;
        set
        {
            field = value;
            View.OnFogHeightChange(value);
        }
    }

    bool IsNear => currentLOD == 0;

    /// <summary>Opens the areas that are already open in the map's file.</summary>
    public void InitSplit(int[] storedTileTypes)
    {
        for (int i = 0; i < storedTileTypes.Length; i++)
        {
            // The tile's first corner has the highest bit, so in any lower number that corner is open.
            bool isFirstCornerOpen = (uint)storedTileTypes[i] < LowLeft;
            if (isFirstCornerOpen)
                PopTiles(FromCoordinateToWorldPosition(i % horizontalTileCount, i / horizontalTileCount));
        }
    }

    /// <summary>Returns the number of a tile, or -1 outside the grid.</summary>
    public int GetTileType(int x, int y) => IsInGrid(x, y) ? tileTypes[x + y * horizontalTileCount] : -1;

    /// <summary>Covers corners of a tile.</summary>
    /// <param name="setAbsoluteValue">Whether to uncover all other corners.</param>
    public void PushTile(int x, int y, int tileType, bool setAbsoluteValue)
    {
        if (GetPushTileResult(x, y, tileType) is not { } combined) return;

        if (setAbsoluteValue)
            ReplaceTile(x, y, tileType);
        else if (combined != GetTileType(x, y))
            SetTile(x, y, combined);
    }

    /// <summary>Returns a tile's number with these corners covered as well. Null outside the grid, and without any corners.</summary>
    public int? GetPushTileResult(int x, int y, int tileType)
    {
        if (tileType <= 0 || !IsInGrid(x, y)) return null;

        int before = GetTileType(x, y);
        return before < WholeTile ? before | tileType : before;
    }

    public void ClearTile(int x, int y)
    {
        if (IsInGrid(x, y)) ReplaceTile(x, y, 0);
    }

    /// <summary>Uncovers corners of one tile.</summary>
    public void PopTile(int x, int y, int tileType)
    {
        int before = GetTileType(x, y);
        if (before > 0) ReplaceTile(x, y, Math.Min(before, WholeTile) & ~tileType);
    }

    /// <summary>Opens the nearest corner of the grid, in all four tiles around it.</summary>
    public void PopTiles(Vector3 worldPosition)
    {
        var place = (worldPosition - layerOffset).XZ / new Vector2(tileWidth, tileHeight);
        int left = (int)MathF.Ceiling(place.X - .5f) - 1;
        int low = (int)MathF.Ceiling(place.Y - .5f) - 1;
        ExtractTiles(new(left, low, left + 1, low + 1));

        for (int i = 0; i < 4; i++)
        {
            int column = i % 2;
            int row = i / 2;
            int x = left + column;
            int y = low + row;
            if (GetTileType(x, y) <= 0) continue;

            PopTile(x, y, cornerBits[i]);
            ClearPixel(2 * x + 1 - column, 2 * y + 1 - row);
        }
    }

    /// <summary>Highlights tiles that can be opened. If there are none, hides the highlight.</summary>
    public void Select(int x, int y, int width, int height)
    {
        var tiles = new Rect2D(x, y, x + width - 1, y + height - 1);
        if (tiles == selection) return;

        selection = tiles;
        if (!View.OnSelectionChange(tiles)) HideSelection();
    }

    public void HideSelection()
    {
        selection = Rect2D.empty;
        View.OnHideSelection();
    }

    /// <summary>Passes the mask to the view if it has changed.</summary>
    public void UpdateMask()
    {
        if (maskDirty) View.OnMaskChange(maskPixels);
        maskDirty = false;
    }

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        bool lodChanged = FollowZoom(newZoom);
        if (lodChanged && !IsNear) UpdateMask();
        if (lodChanged) View.OnLODChange(!IsNear);

        Show(IsNear ? CellsIn(newViewport) : Rect2D.empty);
        return lodChanged;
    }

    public override void RefreshObjectsInViewport() => UpdateViewport(Map.currentMap!.viewport, LastZoom);
    public override bool Contains(int objectID) => false;
    public override void OnDestroy() { }

    /// <summary>Shows the fog on these cells only. Tiles that were already visible and stay visible aren't touched.</summary>
    void Show(Rect2D cells)
    {
        var before = visibleCells;
        visibleCells = cells;
        foreach (var fog in rectFogs.Values) UpdateVisibility(fog);
        foreach (var (x, y) in before)
            if (!cells.Contains(x, y) && IsSingle(x, y)) View.HideTile(x, y);

        foreach (var (x, y) in cells)
            if (!before.Contains(x, y) && IsSingle(x, y)) View.ShowTile(x, y, GetTileType(x, y));
    }

    void UpdateVisibility(FogRect fog)
    {
        bool isSeen = Rect2D.Intersect(fog.tiles, visibleCells);
        if (isSeen == fog.isIntersectedWithViewport) return;

        fog.isIntersectedWithViewport = isSeen;
        if (isSeen)
            View.OnCreateRectFog(fog);
        else
            View.OnRemoveRectFog(fog);
    }

    /// <summary>Changes the number of a tile. If the tile belongs to a rectangle, it is removed from there first.</summary>
    void ReplaceTile(int x, int y, int tileType)
    {
        int before = GetTileType(x, y);
        if (before > WholeTile) Split(before, new(x, y, x, y));
        SetTile(x, y, tileType);
    }

    void SetTile(int x, int y, int tileType)
    {
        bool isSeen = visibleCells.Contains(x, y);
        if (isSeen && IsSingle(x, y)) View.HideTile(x, y);
        tileTypes[x + y * horizontalTileCount] = tileType;
        if (isSeen && IsSingle(x, y)) View.ShowTile(x, y, tileType);
    }

    void ClearPixel(int px, int py)
    {
        maskPixels.AsSpan(4 * (px + py * 2 * horizontalTileCount), 4).Clear();
        maskDirty = true;
    }

    /// <summary>Removes tiles from their rectangles, all tiles of a rectangle at once, so that it is split into fewer pieces.</summary>
    void ExtractTiles(Rect2D tiles)
    {
        Dictionary<int, Rect2D> holes = [];
        foreach (var (x, y) in tiles)
        {
            int covered = GetTileType(x, y);
            if (covered <= WholeTile) continue;

            var hole = holes.GetValueOrDefault(covered, Rect2D.empty);
            hole.Add(x, y);
            holes[covered] = hole;
        }

        foreach (var (rect, hole) in holes) Split(rect, hole);
    }

    /// <summary>
    /// Cuts a hole into a rectangle. The tiles in the hole become single tiles; the rest is merged with its neighbours where possible.
    /// </summary>
    void Split(int rectID, Rect2D hole)
    {
        var fog = rectFogs[rectID];
        RemoveRect(fog);
        foreach (var (x, y) in hole) SetTile(x, y, WholeTile);

        foreach (var strip in fog.Subtract(hole)) AddRect(strip);
    }

    void AddRect(Rect2D tiles)
    {
        var fog = new FogRect(nextRectID++, tiles);
        while (NeighbourOf(fog, fog.tiles.minY - 1) is { } below) Join(fog, below);
        while (NeighbourOf(fog, fog.tiles.maxY + 1) is { } above) Join(fog, above);

        rectFogs[fog.id] = fog;
        foreach (var (x, y) in fog.tiles)
            tileTypes[x + y * horizontalTileCount] = fog.id;

        UpdateVisibility(fog);
    }

    void Join(FogRect fog, FogRect neighbour)
    {
        RemoveRect(neighbour);
        fog.Add(neighbour);
    }

    /// <summary>Returns the rectangle in this row, if it spans the same columns.</summary>
    FogRect? NeighbourOf(FogRect fog, int row)
    {
        if (!rectFogs.TryGetValue(GetTileType(fog.tiles.minX, row), out var other)) return null;

        bool spansSameColumns = other.tiles.minX == fog.tiles.minX && other.tiles.maxX == fog.tiles.maxX;
        return spansSameColumns ? other : null;
    }

    void RemoveRect(FogRect fog)
    {
        rectFogs.Remove(fog.id);
        if (fog.isIntersectedWithViewport) View.OnRemoveRectFog(fog);
        fog.isIntersectedWithViewport = false;
    }

    bool IsSingle(int x, int y) => GetTileType(x, y) is > 0 and <= WholeTile;
    bool IsInGrid(int x, int y) => (uint)x < horizontalTileCount && (uint)y < verticalTileCount;
}
