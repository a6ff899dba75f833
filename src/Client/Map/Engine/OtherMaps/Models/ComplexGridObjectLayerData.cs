namespace Skeln.Map;

/// <summary>
/// Objects that may cover several cells of a grid, with separate objects for each level. An object is shown while any of its cells is in
/// view.
/// </summary>
public sealed partial class ComplexGridObjectLayerData : MapLayerData
{
    readonly ComplexGrid[] grids;
    readonly Dictionary<int, ComplexGridModelData> allLODObjects = new(1000);
    readonly Dictionary<int, ComplexGridModelData> visibleById = [];
    readonly List<Rect2D> visibleRects = new(9), invisibleRects = new(9);
    Action<ComplexGridModelData, int>? onActiveStateChangeCallback;
    Rect lastViewport = Utils.Nowhere;

    /// <summary>The level at the last change of the view.</summary>
    int shownLOD;

    public ComplexGridObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, bool exportData, List<ObjectTagSetting> tags)
        : base(header, config)
    {
        this.exportData = exportData;
        this.tags = tags;
        grids = new ComplexGrid[horizontalTileCount * verticalTileCount];
        for (int i = 0; i < grids.Length; i++) grids[i] = new(Math.Max(1, lodCount));
    }

    /// <summary>While true, new objects aren't shown.</summary>
    public bool isLoading { get; set; }

    /// <summary>For map tools. The game doesn't use it.</summary>
    public bool exportData { get; }

    public int objectCount => allLODObjects.Count;
    public IReadOnlyDictionary<int, ComplexGridModelData> objects => allLODObjects;
    public IReadOnlyDictionary<int, ComplexGridModelData> visibleObjects => visibleById;

    /// <summary>Shows the cells in colour. May be null.</summary>
    public GridViewer? gridViewer { get; set; }

    public bool showGridViewer { get => gridViewer?.visible ?? false; set => gridViewer?.SetVisible(value); }

    public void SetObjectActiveStateChangeCallback(Action<ComplexGridModelData, int> callback) => onActiveStateChangeCallback = callback;

    /// <returns>False if the id is already in use, or if the object is outside the grid.</returns>
    public bool AddObjectData(ComplexGridModelData added, int lod)
    {
        if (!IsValidPosition(added.GetPosition()) || Contains(added.id) || !AddToGrid(added, lod))
            return false;

        allLODObjects[added.id] = added;
        ShowIfInView(added);
        return true;
    }

    public bool RemoveObjectData(int objectDataID)
    {
        if (!allLODObjects.Remove(objectDataID, out var removed)) return false;

        RemoveFromGrid(removed);
        SetObjectActive(removed, false);
        Map.currentMap!.RemoveObject(objectDataID);
        return true;
    }

    public ComplexGridModelData? GetObjectData(int objectID) => allLODObjects.GetValueOrDefault(objectID);
    public override bool Contains(int objectID) => allLODObjects.ContainsKey(objectID);

    /// <summary>Fills the list with the objects of a level.</summary>
    public void GetObjectsOfLOD(List<ComplexGridModelData> found, int lod)
    {
        found.Clear();
        foreach (var model in allLODObjects.Values)
            if (model.lod == lod) found.Add(model);
    }

    /// <summary>Returns null outside the grid, and for an unknown level.</summary>
    public IReadOnlyList<ComplexGridModelData>? GetObjectsInGrid(int lod, int x, int y) => GridAt(x, y)?.GetLODObjects(lod);

    /// <summary>Whether objects were added to the cell or removed from it since the flag was last reset.</summary>
    public bool IsGridDirty(int lod, int x, int y) => GridAt(x, y)?.IsLODDirty(lod) ?? false;

    public void SetGridDirty(int lod, int x, int y, bool dirty) => GridAt(x, y)?.SetLODDirty(lod, dirty);

    /// <summary>Shows the objects in this view. A new level only becomes visible when the view has changed as well.</summary>
    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        bool lodChanged = FollowZoom(newZoom);
        if (newViewport == lastViewport) return lodChanged;

        var before = CellsOf(lastViewport);
        var now = CellsOf(newViewport);
        lastViewport = newViewport;
        if (shownLOD != currentLOD)
        {
            SetGridsActive(before, false, shownLOD);
            shownLOD = currentLOD;
            SetGridsActive(now, true, shownLOD);
            return lodChanged;
        }

        RectDifference.Calculate(before, now, visibleRects, invisibleRects);
        foreach (var cells in visibleRects) SetGridsActive(cells, true, currentLOD);
        foreach (var cells in invisibleRects) SetGridsActive(cells, false, currentLOD);
        return lodChanged;
    }

    public override void RefreshObjectsInViewport() => UpdateViewport(lastViewport, 0);

    /// <summary>Shows the objects of this level instead of those of the current one. The current level stays the same.</summary>
    public void ShowObjectsOfLOD(int lod)
    {
        var seen = CellsOf(lastViewport);
        foreach (var model in allLODObjects.Values)
        {
            bool isConcerned = model.lod == currentLOD || model.lod == lod;
            if (isConcerned && Rect2D.Intersect(CellsOf(model.GetBounds()), seen))
                SetObjectActive(model, model.lod == lod);
        }
    }

    public ComplexGridModelData? FindObjectAtPosition(Vector3 position, int lod) =>
        FindIn(position, lod, model => model.GetBounds().Contains(position.XZ));

    public ComplexGridModelData? FindObjectAtExactSamePosition(Vector3 position, int lod) =>
        FindIn(position, lod, model => Utils.Approximately(model.GetPosition(), position, .0001f));

    /// <summary>Returns the number of cells that a rectangle touches, including those outside the grid.</summary>
    public int CalculateOccupiedGridCount(float minX, float minZ, float maxX, float maxZ)
    {
        var cells = CellsOf(Rect.Between(new(minX, minZ), new(maxX, maxZ)));
        return cells.width * cells.height;
    }

    /// <summary>Removes the objects of levels that no longer exist.</summary>
    public void OnLODCountChanged(int oldLODCount, int newLODCount)
    {
        if (oldLODCount == newLODCount) return;

        foreach (var removed in allLODObjects.Values.Where(model => model.lod >= newLODCount).ToArray())
            RemoveObjectData(removed.id);
        SetCurrentLOD(Math.Min(currentLOD, newLODCount - 1));
        foreach (var grid in grids) grid.SetLODCount(newLODCount);
    }

    public void SetCurrentLOD(int lod)
    {
        if (lodConfig?.GetLOD(lod) is { } level) SetZoom(level.changeZoom);
    }

    /// <summary>Moves objects, and updates the cells that they belong to.</summary>
    public void UpdateTransformChangedObjects(IEnumerable<ObjectTransformInfo> infos)
    {
        foreach (var (id, position, scale, rotation) in infos)
        {
            if (GetObjectData(id) is not { } moved) continue;

            RemoveFromGrid(moved);
            moved.SetPosition(position);
            moved.SetScale(scale);
            moved.SetRotation(rotation);
            moved.CalculateBounds();
            AddToGrid(moved, moved.lod);
            ShowIfInView(moved);
        }
    }

    public override void OnDestroy()
    {
        foreach (int id in allLODObjects.Keys) Map.currentMap?.RemoveObject(id);
        allLODObjects.Clear();
        visibleById.Clear();
        gridViewer?.OnDestroy();
    }

    ComplexGrid? GridAt(int x, int y) =>
        (uint)x < horizontalTileCount && (uint)y < verticalTileCount ? grids[x + y * horizontalTileCount] : null;

    bool IsValidPosition(Vector3 position)
    {
        var (x, y) = FromWorldPositionToCoordinate(position);
        return GridAt(x, y) != null;
    }

    ComplexGridModelData? FindIn(Vector3 position, int lod, Predicate<ComplexGridModelData> isMeant)
    {
        var (x, y) = FromWorldPositionToCoordinate(position);
        return GridAt(x, y)?.GetLODObjects(lod)?.Find(isMeant);
    }

    bool AddToGrid(ComplexGridModelData added, int lod)
    {
        var cells = CellsOf(added.GetBounds());
        bool any = false;
        foreach (var (x, y) in cells)
        {
            if (GridAt(x, y) is not { } grid) continue;

            grid.AddObject(added, lod);
            any = true;
        }

        added.occupiedGridCount = cells.width * cells.height;
        return any;
    }

    void RemoveFromGrid(ComplexGridModelData model)
    {
        var cells = CellsOf(model.GetBounds());
        foreach (var (x, y) in cells) GridAt(x, y)?.RemoveObject(model, model.lod);
    }

    void ShowIfInView(ComplexGridModelData model)
    {
        var shared = CellsOf(model.GetBounds()).GetIntersection(CellsOf(lastViewport));
        bool isSeen = !isLoading && model.lod == shownLOD && !IsHidden(shownLOD) && !shared.IsEmpty();
        model.activeGridCount = isSeen ? shared.width * shared.height : 0;
        SetObjectActive(model, isSeen);
    }

    void SetObjectActive(ComplexGridModelData model, bool active)
    {
        if (!model.SetObjActive(active && IsTagVisible(model.objectTag))) return;

        if (model.IsObjActive())
            visibleById[model.id] = model;
        else
            visibleById.Remove(model.id);
        onActiveStateChangeCallback?.Invoke(model, model.lod);
    }

    void SetGridsActive(Rect2D cells, bool active, int lod)
    {
        bool isShown = active && !IsHidden(lod);
        foreach (var (x, y) in cells.GetIntersection(AllCells))
        {
            if (GridAt(x, y)!.GetLODObjects(lod) is not { } objects) continue;

            foreach (var model in objects)
            {
                bool wasSeen = model.activeGridCount > 0;
                model.activeGridCount = Math.Max(0, model.activeGridCount + (isShown ? 1 : -1));
                bool isSeen = model.activeGridCount > 0;
                if (isSeen != wasSeen) SetObjectActive(model, isSeen);
            }
        }
    }
}

public readonly record struct ObjectTransformInfo(int objectID, Vector3 position, Vector3 scale, Quaternion rotation);
