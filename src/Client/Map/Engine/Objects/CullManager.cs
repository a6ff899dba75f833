namespace Skeln.Map;

/// <summary>
/// Notifies the owners of circles and rectangles on the ground when these enter or leave the view. Each object is stored in the cell of its
/// centre, so when the view moves, only the cells around its edge must be checked. Callbacks mustn't register or unregister objects.
/// </summary>
public sealed class CullManager
{
    /// <summary>Shared by all managers, so that they never assign the same id.</summary>
    static long nextCullObjectID;

    readonly Vector2 mapOrigin;
    readonly float gridSize;
    readonly float updateDeltaDistanceThreshold;
    readonly int horizontalGridCount, verticalGridCount;
    readonly CullGrid[] grids;
    readonly Dictionary<long, CullObject> objects = [];
    readonly ObjectPool<CullObject> objectPool = new(1000, static () => new());
    readonly bool useRectDifference;
    readonly List<Rect2D> visibleRects = [], invisibleRects = [];
    Rect lastUpdateViewport;

    /// <summary>The cells of the last view, used with <see cref="useRectDifference"/>. Initially a cell outside every map.</summary>
    Rect2D lastCells = new(-1, -1, -1, -1);

    /// <param name="updateDeltaDistanceThreshold">Smaller movements of the view are ignored, unless <paramref name="useRectDifference"/> is
    /// set.</param>
    /// <param name="useRectDifference">Whether moving the view shows and hides all objects of a cell together. Unused in the game.</param>
    public CullManager(
        Vector3 mapOrigin, float gridSize, float mapWidth, float mapHeight, float updateDeltaDistanceThreshold,
        bool useRectDifference = false)
    {
        this.useRectDifference = useRectDifference;
        this.mapOrigin = mapOrigin.XZ;
        this.gridSize = gridSize;
        this.updateDeltaDistanceThreshold = updateDeltaDistanceThreshold;
        horizontalGridCount = (int)MathF.Ceiling(mapWidth / gridSize);
        verticalGridCount = (int)MathF.Ceiling(mapHeight / gridSize);
        grids = new CullGrid[horizontalGridCount * verticalGridCount];
        for (int i = 0; i < grids.Length; i++) grids[i] = new();
    }

    public int count => objects.Count;

    static Rect CameraView => Map.currentMap!.originalViewport;

    Rect2D AllCells => Rect2D.Grid(horizontalGridCount, verticalGridCount);

    /// <summary>Whether the camera currently sees any part of the area.</summary>
    public static bool IsCircleVisible(float radius, float centerX, float centerZ) =>
        Footprint.Circle(centerX, centerZ, radius).IsVisibleIn(CameraView);

    /// <inheritdoc cref="IsCircleVisible"/>
    public static bool IsRectVisible(float halfWidth, float halfHeight, float centerX, float centerZ) =>
        Footprint.Rectangle(centerX, centerZ, halfWidth, halfHeight).IsVisibleIn(CameraView);

    /// <param name="visibilityChangeCallback">Receives the id, <paramref name="customParam"/>, and whether the object is in view.</param>
    /// <returns>The id, or 0 if the centre is outside the map.</returns>
    public long RegisterCircle(
        float radius, float centerX, float centerZ, Action<long, object?, bool> visibilityChangeCallback, object? customParam,
        out bool isVisible) =>
        Register(Footprint.Circle(centerX, centerZ, radius), CameraView, visibilityChangeCallback, customParam, out isVisible);

    /// <inheritdoc cref="RegisterCircle"/>
    public long RegisterRectangle(
        float halfWidth, float halfHeight, float centerX, float centerZ, Action<long, object?, bool> visibilityChangeCallback,
        object? customParam, out bool isVisible) =>
        Register(
            Footprint.Rectangle(centerX, centerZ, halfWidth, halfHeight), CameraView, visibilityChangeCallback, customParam, out isVisible);

    /// <summary>Registers a rectangle whose initial visibility depends on the given view, not on what the camera sees.</summary>
    /// <inheritdoc cref="RegisterCircle"/>
    public long RegisterRectangle(Rect area, Rect viewport, Action<long, object?, bool> visibilityChangeCallback, object? customParam) =>
        Register(new(area.Center, area.Size / 2, IsCircle: false), viewport, visibilityChangeCallback, customParam, out _);

    /// <summary>Registers a circle under an id chosen by its owner, which must be unique.</summary>
    /// <inheritdoc cref="RegisterCircle"/>
    public void RegisterCircleWithCustomID(
        long id, float radius, float centerX, float centerZ, Action<long, object?, bool> visibilityChangeCallback, object? customParam,
        out bool isVisible) =>
        Register(Footprint.Circle(centerX, centerZ, radius), CameraView, visibilityChangeCallback, customParam, out isVisible, id);

    /// <returns>False for an unknown id.</returns>
    public bool UnregisterCullObject(long id)
    {
        if (!objects.Remove(id, out var removed)) return false;

        GridAt(removed.Ground.Center)!.Remove(removed);
        removed.customParam = null;
        removed.visibilityChangeCallback = null!;
        objectPool.Release(removed);
        return true;
    }

    /// <summary>
    /// Fills the list with the ids of all objects that touch the circle, of both shapes. Objects wider than two cells may be missed.
    /// </summary>
    public void GetCirclesIntersectedWithObject(float radius, float centerX, float centerZ, List<long> ids)
    {
        ids.Clear();
        var center = new Vector2(centerX, centerZ);
        var extent = new Vector2(radius + gridSize);
        foreach (var (x, y) in CellsOf(Rect.Between(center - extent, center + extent)))
        {
            for (var cullObject = grids[x + y * horizontalGridCount].First; cullObject != null; cullObject = cullObject.After)
                if (cullObject.Ground.Touches(center, radius)) ids.Add(cullObject.id);
        }
    }

    public void UpdateViewport(Rect newViewport)
    {
        if (objects.Count == 0) return;

        if (useRectDifference)
        {
            UpdateViewportByRectDifference(newViewport);
            return;
        }

        // An object may extend beyond its cell, so the cells around the view must be checked, too.
        var grown = Utils.ExpandRect(newViewport, 2 * gridSize);
        bool hasMoved = Vector2.Distance(grown.Center, lastUpdateViewport.Center) >= updateDeltaDistanceThreshold
            || Vector2.Distance(grown.Size, lastUpdateViewport.Size) >= updateDeltaDistanceThreshold;
        if (!hasMoved) return;

        var before = CellsOf(lastUpdateViewport);
        var now = CellsOf(grown);
        var seen = CellsOf(newViewport);
        lastUpdateViewport = grown;
        foreach (var (x, y) in before)
            if (!now.Contains(x, y)) grids[x + y * horizontalGridCount].SetVisible(false);

        foreach (var (x, y) in now)
        {
            var cell = grids[x + y * horizontalGridCount];
            bool isWithin = x > seen.minX && x < seen.maxX && y > seen.minY && y < seen.maxY;
            if (isWithin)
                cell.SetVisible(true);
            else
                cell.CheckVisibility(newViewport);
        }
    }

    public void OnDestroy()
    {
        foreach (var cell in grids) cell.Clear();
        objects.Clear();
        objectPool.Clear();
    }

    void UpdateViewportByRectDifference(Rect newViewport)
    {
        var cells = CellsOf(newViewport);
        RectDifference.Calculate(lastCells, cells, visibleRects, invisibleRects);
        lastCells = cells;
        SetVisible(visibleRects, true);
        SetVisible(invisibleRects, false);
    }

    void SetVisible(List<Rect2D> areas, bool visible)
    {
        foreach (var area in areas)
        {
            foreach (var (x, y) in area.GetIntersection(AllCells))
                grids[x + y * horizontalGridCount].SetVisible(visible);
        }
    }

    long Register(
        Footprint ground, Rect viewport, Action<long, object?, bool> callback, object? customParam, out bool isVisible, long? ownId = null)
    {
        isVisible = false;
        if (ownId is { } chosen && objects.ContainsKey(chosen))
            throw new ArgumentException($"The id {chosen} is already in use.");

        if (GridAt(ground.Center) is not { } cell)
        {
            Log.Error($"invalid coordinate {ground.Center.X}_{ground.Center.Y}");
            return 0;
        }

        var added = objectPool.Require();
        added.id = ownId ?? ++nextCullObjectID;
        added.Ground = ground;
        added.visibilityChangeCallback = callback;
        added.customParam = customParam;
        added.visible = ground.IsVisibleIn(viewport);
        objects[added.id] = added;
        cell.Add(added);

        isVisible = added.visible;
        return added.id;
    }

    CullGrid? GridAt(Vector2 place)
    {
        var cell = (place - mapOrigin) / gridSize;
        int x = (int)MathF.Floor(cell.X);
        int y = (int)MathF.Floor(cell.Y);
        return (uint)x < horizontalGridCount && (uint)y < verticalGridCount ? grids[x + y * horizontalGridCount] : null;
    }

    Rect2D CellsOf(Rect area)
    {
        var low = (area.Min - mapOrigin) / gridSize;
        var high = (area.Max - mapOrigin) / gridSize;
        var cells = new Rect2D((int)MathF.Floor(low.X), (int)MathF.Floor(low.Y), (int)MathF.Floor(high.X), (int)MathF.Floor(high.Y));
        return cells.GetIntersection(AllCells);
    }

    /// <summary>The circle or rectangle that an object covers on the ground.</summary>
    /// <param name="HalfSize">For a circle, both components are the radius.</param>
    readonly record struct Footprint(Vector2 Center, Vector2 HalfSize, bool IsCircle)
    {
        public static Footprint Circle(float x, float z, float radius) => new(new(x, z), new(radius), IsCircle: true);

        public static Footprint Rectangle(float x, float z, float halfWidth, float halfHeight) =>
            new(new(x, z), new(halfWidth, halfHeight), IsCircle: false);

        /// <summary>Also true if the area only touches the view.</summary>
        public bool IsVisibleIn(Rect viewport) => IsCircle
            ? Vector2.DistanceSquared(Center, Vector2.Clamp(Center, viewport.Min, viewport.Max)) <= HalfSize.X * HalfSize.X
            : Utils.RectOverlap(Rect.Between(Center - HalfSize, Center + HalfSize), viewport);

        public bool Touches(Vector2 other, float radius)
        {
            float maxDistance = IsCircle ? radius + HalfSize.X : radius;
            var nearest = IsCircle ? Center : Vector2.Clamp(other, Center - HalfSize, Center + HalfSize);
            return Vector2.DistanceSquared(other, nearest) <= maxDistance * maxDistance;
        }
    }

    sealed class CullObject
    {
        public long id;
        public object? customParam;

        public Action<long, object?, bool> visibilityChangeCallback = null!;

        /// <summary>The neighbours in the cell's linked list.</summary>
        public CullObject? Before, After;

        public Footprint Ground;
        public bool visible;

        public void Show(bool isVisible)
        {
            visible = isVisible;
            visibilityChangeCallback(id, customParam, isVisible);
        }
    }

    sealed class CullGrid
    {
        /// <summary>The head of a linked list. A separate list per cell would cause allocations while the camera moves.</summary>
        public CullObject? First;

        CullObject? last;

        /// <summary>If true, all objects in the cell are already visible, and needn't be notified again.</summary>
        bool isFullyVisible;

        public void Add(CullObject added)
        {
            isFullyVisible &= added.visible;
            added.Before = last;
            if (last == null)
                First = added;
            else
                last.After = added;

            last = added;
        }

        public void Remove(CullObject cullObject)
        {
            if (cullObject.Before == null)
                First = cullObject.After;
            else
                cullObject.Before.After = cullObject.After;

            if (cullObject.After == null)
                last = cullObject.Before;
            else
                cullObject.After.Before = cullObject.Before;

            cullObject.Before = null;
            cullObject.After = null;
        }

        public void Clear()
        {
            First = null;
            last = null;
        }

        /// <summary>
        /// Notifies all objects in the cell, even those whose visibility doesn't change. A cell with <see cref="isFullyVisible"/> isn't
        /// shown again.
        /// </summary>
        public void SetVisible(bool visible)
        {
            if (visible && isFullyVisible) return;

            isFullyVisible = visible;
            for (var cullObject = First; cullObject != null; cullObject = cullObject.After) cullObject.Show(visible);
        }

        public void CheckVisibility(Rect viewport)
        {
            isFullyVisible = false;
            for (var cullObject = First; cullObject != null; cullObject = cullObject.After)
                if (cullObject.Ground.IsVisibleIn(viewport) != cullObject.visible) cullObject.Show(!cullObject.visible);
        }
    }
}
