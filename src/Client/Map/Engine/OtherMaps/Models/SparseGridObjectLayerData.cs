namespace Skeln.Map;

/// <summary>Objects on a grid, with at most one per cell. Moving an object doesn't change its cell.</summary>
public sealed class SparseGridObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, List<ModelLODGroup>? groups = null)
    : MapObjectLayerData(header, config, groups)
{
    readonly Dictionary<int, Vector2Int> cells = [];
    Dictionary<Vector2Int, IMapObjectData> objectsByCell = [];
    Rect lastViewport = Utils.Nowhere;

    /// <summary>The objects by cell. Empty cells have no entry.</summary>
    public IReadOnlyDictionary<Vector2Int, IMapObjectData> gridObjects => objectsByCell;

    /// <summary>Returns false if the rectangle extends beyond the grid.</summary>
    public bool IsEmpty(int x, int y, int width = 1, int height = 1)
    {
        bool isInside = x >= 0 && y >= 0 && width >= 1 && height >= 1
            && x + width <= horizontalTileCount && y + height <= verticalTileCount;
        if (!isInside) return false;

        for (int row = y; row < y + height; row++)
        {
            for (int column = x; column < x + width; column++)
                if (GetObjectData(column, row) != null) return false;
        }

        return true;
    }

    public IMapObjectData? GetObjectData(int x, int y) => objectsByCell.GetValueOrDefault(new(x, y));
    public Vector2Int GetObjectCoordinate(IMapObjectData data) => FromWorldPositionToCoordinate(data.GetPosition());

    /// <summary>Returns the cells that a view touches, as if the grid had no limits.</summary>
    public Rect2D GetViewRect(Rect viewport) => CellsOf(viewport);

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        bool lodChanged = FollowZoom(newZoom);
        var before = GetViewRect(lastViewport);
        var now = GetViewRect(newViewport);
        lastViewport = newViewport;
        if (before == now) return lodChanged;

        SetActive(before, except: now, active: false);
        SetActive(now, except: before, active: true);
        return lodChanged;
    }

    public override void RefreshObjectsInViewport() => UpdateViewport(Map.currentMap!.viewport, 0);

    /// <summary>Shows or hides all objects on these cells, even those that are normally always shown.</summary>
    public void SetObjectsActiveStateInRange(int x, int y, int width, int height, bool active)
    {
        for (int row = y; row < y + height; row++)
        {
            for (int column = x; column < x + width; column++)
                if (GetObjectData(column, row) is { } data) SetObjectActive(data, active, currentLOD);
        }
    }

    /// <summary>
    /// Makes the grid a square with this many cells per side. Shifts its contents towards the new centre, without moving the objects.
    /// </summary>
    /// <param name="useLayerOffset">Whether to centre the grid on the map.</param>
    public void Resize(int newSize, bool useLayerOffset)
    {
        int added = newSize - horizontalTileCount;
        int shift = added > 0 ? (added + 1) / 2 : added / 2;
        Dictionary<Vector2Int, IMapObjectData> moved = [];
        foreach (var (cell, data) in objectsByCell)
        {
            var place = new Vector2Int(cell.X + shift, cell.Y + shift);
            cells.Remove(data.GetEntityID());
            if ((uint)place.X >= newSize || (uint)place.Y >= newSize) continue;

            moved[place] = data;
            cells[data.GetEntityID()] = place;
        }

        objectsByCell = moved;
        horizontalTileCount = verticalTileCount = newSize;

        var map = Map.currentMap!;
        layerOffset = useLayerOffset
            ? new((map.mapWidth - tileWidth * newSize) / 2, 0, (map.mapHeight - tileHeight * newSize) / 2)
            : default;
    }

    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius)
    {
        var (x, y) = FromWorldPositionToCoordinate(pos);
        return GetObjectData(x, y);
    }

    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found)
    {
        foreach (var data in objectsByCell.Values)
            if (Utils.RectOverlap(data.GetBounds(), bounds)) found.Add(data);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        objectsByCell.Clear();
        cells.Clear();
    }

    protected override bool IsAbleToAdd(IMapObjectData objectData)
    {
        var (x, y) = GetObjectCoordinate(objectData);
        return IsEmpty(x, y);
    }

    /// <summary>While the layer is loading, new objects are hidden.</summary>
    protected override void OnAddObjectData(IMapObjectData objectData)
    {
        var cell = GetObjectCoordinate(objectData);
        objectsByCell[cell] = objectData;
        cells[objectData.GetEntityID()] = cell;
        SetObjectActiveImpl(objectData, !isLoading && GetViewRect(lastViewport).Contains(cell.X, cell.Y));
    }

    protected override void OnRemoveObjectData(IMapObjectData objectData)
    {
        if (cells.Remove(objectData.GetEntityID(), out var cell)) objectsByCell.Remove(cell);
    }

    void SetActive(Rect2D area, Rect2D except, bool active)
    {
        // Looping over the objects is faster than looping over the cells, because a jump of the camera may affect a great many cells.
        foreach (var (cell, data) in objectsByCell)
        {
            if (area.Contains(cell.X, cell.Y) && !except.Contains(cell.X, cell.Y) && !data.IgnoreViewport())
                SetObjectActive(data, active, currentLOD);
        }
    }
}
