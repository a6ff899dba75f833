namespace Skeln.Map;

/// <summary>
/// The objects on a grid of large tiles, with separate objects for each level of detail. When the view moves, queued actions create and
/// remove the objects of each tile, most of them one by one, so that the work is spread over several frames.
/// </summary>
public abstract partial class TileGridLayerData : MapLayerData
{
    const float CullGridSize = 100;
    const float CullThreshold = 2;

    /// <summary>Maximum width and height of the objects that the cull manager handles.</summary>
    const float MaxCulledSize = 100;

    readonly Map map = Map.currentMap!;
    readonly int actionQueueIndex, updateActionQueueIndex, overlapActionQueueIndex;
    readonly CullManager tileObjectCullManager;
    readonly Action<long, object?, bool> onTileObjectVisibilityChangeCallback;
    readonly Action<TileObjectData> onObjectScaleChangeCallback;
    readonly KeepScaleUpdater scaleUpdater;
    readonly ITileData?[] bigTileDatas;
    readonly Rect area;
    readonly bool[] dontUpdateTileBigObjectCulling;

    /// <summary>The id of the first object of each tile and level. Each further object has an id that is one less.</summary>
    readonly int[]?[] tileObjectIDs;

    /// <summary>
    /// The last object created on each tile. Its others, of all levels, follow as a linked list, because separate lists would cause
    /// allocations while the camera moves.
    /// </summary>
    readonly TileObjectData?[] tileChildren;

    Action<TileObjectData>? onActiveStateChangeCallback, onScaleChangeCallback;
    Rect lastViewport, culledViewport;
    bool hasScaleObject;

    /// <param name="tiles">Row by row; null for an empty tile.</param>
    protected TileGridLayerData(
        MapLayerDataHeader header, MapLayerLODConfig? config, KeepScaleConfig? scale, TileTemplates templates, ITileData?[] tiles)
        : base(header, config)
    {
        int cells = horizontalTileCount * verticalTileCount;
        bigTileDatas = tiles;
        templateInfos = templates.infos;
        dontUpdateTileBigObjectCulling = templates.dontUpdateBigObjects.Length == cells ? templates.dontUpdateBigObjects : new bool[cells];
        tileObjectIDs = [.. tiles.Select(ReserveIDs)];
        tileChildren = new TileObjectData?[cells];

        scaleUpdater = new(scale);
        onTileObjectVisibilityChangeCallback = OnTileObjectVisibilityChange;
        onObjectScaleChangeCallback = changed => onScaleChangeCallback?.Invoke(changed);

        lastViewport = new(map.origin.X - 10000, map.origin.Z - 10000, 0, 0);
        area = new(layerOffset.X, layerOffset.Z, GetLayerWidthInMeter(), GetLayerHeightInMeter());
        tileObjectCullManager = new(layerOffset, CullGridSize, GetLayerWidthInMeter(), GetLayerHeightInMeter(), CullThreshold);

        actionQueueIndex = map.AddFrameActionQueue(MapCoreDef.MAP_FRONT_TILE_QUEUE);
        updateActionQueueIndex = map.AddFrameActionQueue(MapCoreDef.MAP_UPDATE_TILE_OBJECT_QUEUE);
        overlapActionQueueIndex = map.AddFrameActionQueue(MapCoreDef.MAP_FRONT_TILE_OVERLAPE_CHECK_QUEUE);
        map.AddFrameAction(updateActionQueueIndex, CullAction(), addFirst: false);
    }

    public TemplateInitInfo[] templateInfos { get; }

    /// <summary>The scale of the objects that keep their size on the screen.</summary>
    public float objectScale { get; private set; } = 1;

    /// <summary>Whether no tile is waiting to be updated, and the small objects have been checked against the current view.</summary>
    public bool isComplete =>
        map.frameActionManager.GetActionQueue(actionQueueIndex)!.frameActions.Count == 0 && culledViewport == map.viewport;

    /// <summary>Returns the tiles that a rectangle on the ground touches.</summary>
    public Rect2D GetViewRect(Rect viewport) => CellsIn(viewport);

    public int GetTileIndex(int x, int y) => x + y * horizontalTileCount;

    public Vector3 GetTilePosition(int tileIndex) =>
        FromCoordinateToWorldPosition(tileIndex % horizontalTileCount, tileIndex / horizontalTileCount);

    public ITileData? GetBigTileData(int tileIndex) => (uint)tileIndex < bigTileDatas.Length ? bigTileDatas[tileIndex] : null;
    public ITileData? GetBigTileData(int x, int y) => (uint)x < horizontalTileCount ? GetBigTileData(GetTileIndex(x, y)) : null;

    /// <summary>Returns the id that the object has whenever it is created, or 0 if the tile has no such object.</summary>
    public int GetObjectID(int lod, int tileIndex, int index)
    {
        bool isThere = GetBigTileData(tileIndex) is { } tile && (uint)lod < tile.lodCount && (uint)index < tile.CountOf(lod);
        return isThere ? tileObjectIDs[tileIndex]![lod] - index : 0;
    }

    /// <summary>Returns null if the object hasn't been created.</summary>
    public TileObjectData? GetTileObject(int id) => map.FindObject(id) as TileObjectData;

    public override bool Contains(int objectID)
    {
        if (GetTileObject(objectID) is not { } tileObject) return false;

        var child = tileChildren[tileObject.tileIndex];
        while (child != null && child != tileObject) child = child.Before;
        return child != null;
    }

    public override void RefreshObjectsInViewport() { }

    /// <summary>Whether the tile is at the edge of the view or outside it.</summary>
    public bool IsBoundsTile(int x, int y)
    {
        var seen = GetViewRect(map.viewport);
        return x <= seen.minX || x >= seen.maxX || y <= seen.minY || y >= seen.maxY;
    }

    /// <summary>
    /// Returns the quarter of a tile that contains a position, which is relative to the tile's corner: 0 lower left, 1 lower right, 2 upper
    /// left, 3 upper right.
    /// </summary>
    public int GetSubRegionIndex(float x, float z) => (x < tileWidth / 2 ? 0 : 1) + (z < tileHeight / 2 ? 0 : 2);

    public void SetObjectActiveStateChangeCallback(Action<TileObjectData> callback) => onActiveStateChangeCallback = callback;
    public void SetObjectScaleChangeCallback(Action<TileObjectData> callback) => onScaleChangeCallback = callback;

    /// <summary>
    /// Queues the change to the new view. Replaces a change that is still waiting; one that has already started is finished first.
    /// </summary>
    /// <returns>Always false, because the level of detail only changes later.</returns>
    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        map.RemoveFrameActionsOfType(actionQueueIndex, ViewportActionType);
        bool hasChanged = newViewport != lastViewport || !Utils.Approximately(newZoom, LastZoom);
        if (hasChanged)
            map.AddFrameAction(actionQueueIndex, ViewportAction(lastViewport, newViewport, newZoom), addFirst: false);
        return false;
    }

    /// <summary>Adapts the size of objects of type <see cref="TileObjectType.ScaleDecorationObject"/> to the camera height.</summary>
    public void UpdateObjectScaleAtHeight()
    {
        float factor = scaleUpdater.UpdateObjectScaleAtHeight();
        if (factor <= 0) return;

        objectScale = factor;
        if (!hasScaleObject) return;

        foreach (var last in tileChildren)
        {
            for (var child = last; child != null; child = child.Before)
            {
                if (child.IsObjActive() && child.objectType == TileObjectType.ScaleDecorationObject)
                    child.SetScale(factor * child.baseScale);
            }
        }
    }

    public override void OnDestroy()
    {
        for (int tile = 0; tile < tileChildren.Length; tile++)
        {
            while (tileChildren[tile] is { } last)
            {
                Unlink(last);
                Release(last);
            }
        }

        tileObjectCullManager.OnDestroy();
    }

    /// <summary>
    /// Applies a change of the zoom. Tiles that stay in view get their new objects before the old ones are removed, to avoid gaps.
    /// </summary>
    /// <returns>Whether the level of detail has changed.</returns>
    internal bool SetZoomFromAction(FrameAction parent, Rect oldViewport, float newZoom, Rect newViewport)
    {
        if (!FollowZoom(newZoom)) return false;

        var before = GetViewRect(oldViewport);
        var now = GetViewRect(newViewport);
        HideTiles(parent, before, except: now, lastLOD);
        foreach (var (x, y) in now)
        {
            if (GetBigTileData(x, y) == null) continue;

            int tile = GetTileIndex(x, y);
            bool wasSeen = before.Contains(x, y);
            ReplaceBigObjects(tile, wasSeen ? lastLOD : -1);
            parent.AddChildAction(TileAction(tile, currentLOD, visible: true));
            if (wasSeen) parent.AddChildAction(TileAction(tile, lastLOD, visible: false));
        }

        return true;
    }

    internal void UpdateViewportFromAction(FrameAction parent, bool lodChanged, Rect oldViewport, Rect newViewport)
    {
        lastViewport = newViewport;
        var before = GetViewRect(oldViewport);
        var now = GetViewRect(newViewport);
        if (lodChanged || before == now) return;

        HideTiles(parent, before, except: now, currentLOD);
        foreach (var (x, y) in now)
        {
            if (!before.Contains(x, y) && GetBigTileData(x, y) != null)
                parent.AddChildAction(TileAction(GetTileIndex(x, y), currentLOD, visible: true));
        }
    }

    internal void SetObjectActiveFromAction(FrameAction parent, int tileIndex, int lod, bool active)
    {
        if (active)
            AddChildren(parent, tileIndex, lod);
        else
            RemoveChildren(parent, tileIndex, lod);
    }

    internal void AddTileObject(int objectID, int tileIndex, int lod, int index)
    {
        // The tile's contents may have been replaced since this action was queued.
        if (GetObjectID(lod, tileIndex, index) != objectID) return;

        var added = RequireObject(tileIndex, lod, index);
        added.Init(this, objectID, tileIndex, lod, index, onObjectScaleChangeCallback);
        Link(added);
        if (added.objectType == TileObjectType.ScaleDecorationObject)
        {
            hasScaleObject = true;
            added.SetScale(added.GetScale() * objectScale);
        }

        bool isSeen = added.objectType == TileObjectType.AlwaysVisible || Utils.RectOverlap(added.GetBounds(), map.viewport);
        if (IsCulled(added.objectType, added.GetBounds()))
        {
            added.cullObjectID = tileObjectCullManager.RegisterRectangle(
                added.GetBounds(), map.viewport, onTileObjectVisibilityChangeCallback, added);
        }

        bool isTaken = IsIDTaken(added);
        if (isTaken) OnHiddenBySettler(added);
        SetObjectActiveOnly(added, isSeen && !isTaken);
    }

    internal void RemoveTileObject(TileObjectData tileObject)
    {
        SetObjectActiveOnly(tileObject, false);
        tileObjectCullManager.UnregisterCullObject(tileObject.cullObjectID);

        Unlink(tileObject);
        Release(tileObject);
    }

    /// <summary>Shows or hides a large object, depending on whether it is in view.</summary>
    internal void UpdateTileObject(int id)
    {
        if (GetTileObject(id) is { } tileObject)
            UpdateVisibility(tileObject, Utils.RectOverlap(tileObject.GetBounds(), map.viewport));
    }

    internal void UpdateCulling()
    {
        culledViewport = map.viewport;
        tileObjectCullManager.UpdateViewport(culledViewport);
    }

    /// <summary>Takes an unused object from the pool.</summary>
    protected abstract TileObjectData RequireObject(int tileIndex, int lod, int index);

    protected abstract void Release(TileObjectData tileObject);

    protected abstract FrameActionType ViewportActionType { get; }
    protected abstract FrameActionType UpdateActionType { get; }
    protected abstract FrameAction ViewportAction(Rect oldViewport, Rect newViewport, float newZoom);
    protected abstract FrameAction TileAction(int tileIndex, int lod, bool visible);
    protected abstract FrameAction AddAction(int objectID, int tileIndex, int lod, int index);
    protected abstract FrameAction RemoveAction(TileObjectData tileObject);
    protected abstract FrameAction UpdateAction(int tileIndex, int lod);
    protected abstract FrameAction UpdateObjectAction(int objectID);
    protected abstract FrameAction CullAction();
    protected abstract FrameAction OverlapAction(long npcID);

    void HideTiles(FrameAction parent, Rect2D tiles, Rect2D except, int lod)
    {
        foreach (var (x, y) in tiles)
        {
            if (!except.Contains(x, y) && GetBigTileData(x, y) != null)
                parent.AddChildAction(TileAction(GetTileIndex(x, y), lod, visible: false));
        }
    }

    void AddChildren(FrameAction parent, int tileIndex, int lod)
    {
        if (GetBigTileData(tileIndex) is not { } tile || lod >= tile.lodCount || IsHidden(lod)) return;

        var corner = GetTilePosition(tileIndex);
        FrameAction? update = null;
        for (int i = 0; i < tile.CountOf(lod); i++)
        {
            var place = tile.TransformOf(lod, i);
            if (!IsShownAtQuality(place)) continue;

            // After a change of the level, for example, the big objects have already been created.
            int id = GetObjectID(lod, tileIndex, i);
            if (GetTileObject(id) == null) parent.AddChildAction(AddAction(id, tileIndex, lod, i));

            bool hasOwnCheck = place.objectType != TileObjectType.AlwaysVisible && !IsCulled(place.objectType, FootprintOf(place, corner));
            if (!hasOwnCheck || dontUpdateTileBigObjectCulling[tileIndex]) continue;

            update ??= UpdateAction(tileIndex, lod);
            update.AddChildAction(UpdateObjectAction(id));
        }

        if (update == null) return;

        // One for each tile and level is enough, however often the tile is shown.
        map.RemoveFrameAction(updateActionQueueIndex, update.key);
        map.AddFrameAction(updateActionQueueIndex, update, addFirst: false);
    }

    void RemoveChildren(FrameAction parent, int tileIndex, int lod)
    {
        map.RemoveFrameAction(updateActionQueueIndex, FrameActionUpdateTileObjects.MakeActionKey(tileIndex, lod, UpdateActionType));
        for (var child = tileChildren[tileIndex]; child != null; child = child.Before)
            if (child.lod == lod) parent.AddChildAction(RemoveAction(child));
    }

    /// <summary>
    /// Creates a tile's new objects of type <see cref="TileObjectType.BigObject"/> and removes the old ones in a single step, because a gap
    /// would be noticeable.
    /// </summary>
    /// <param name="oldLOD">The level of the old objects, or -1 if there are none.</param>
    void ReplaceBigObjects(int tileIndex, int oldLOD)
    {
        AddBigObjects(tileIndex);
        if (oldLOD >= 0) RemoveBigObjects(tileIndex, oldLOD);
    }

    void AddBigObjects(int tileIndex)
    {
        var tile = GetBigTileData(tileIndex)!;
        if (currentLOD >= tile.lodCount || IsHidden(currentLOD)) return;

        for (int i = 0; i < tile.CountOf(currentLOD); i++)
        {
            var place = tile.TransformOf(currentLOD, i);
            if (place.objectType != TileObjectType.BigObject || !IsShownAtQuality(place)) continue;

            int id = GetObjectID(currentLOD, tileIndex, i);
            if (GetTileObject(id) == null) AddTileObject(id, tileIndex, currentLOD, i);
        }
    }

    void RemoveBigObjects(int tileIndex, int lod)
    {
        for (var child = tileChildren[tileIndex]; child != null;)
        {
            var checkedChild = child;
            child = child.Before;
            if (checkedChild.lod == lod && checkedChild.objectType == TileObjectType.BigObject)
                RemoveTileObject(checkedChild);
        }
    }

    void Link(TileObjectData added)
    {
        ref var last = ref tileChildren[added.tileIndex];
        added.Before = last;
        last?.After = added;
        last = added;
    }

    void Unlink(TileObjectData tileObject)
    {
        tileObject.Before?.After = tileObject.After;
        if (tileObject.After == null)
            tileChildren[tileObject.tileIndex] = tileObject.Before;
        else
            tileObject.After.Before = tileObject.Before;

        tileObject.Before = null;
        tileObject.After = null;
    }

    bool IsShownAtQuality(in ChildTemplateTransform2 place) =>
        templateInfos[place.templateInitInfoIndex].maxVisibleQuality >= QualityControl.GetCurrentQuality();

    /// <summary>Whether the cull manager handles the object. It has no cells for objects outside the layer.</summary>
    bool IsCulled(TileObjectType type, Rect footprint) =>
        type != TileObjectType.AlwaysVisible && footprint.Width <= MaxCulledSize
            && footprint.Height <= MaxCulledSize && area.Contains(footprint.Center);

    Rect FootprintOf(in ChildTemplateTransform2 place, Vector3 corner) =>
        templateInfos[place.templateInitInfoIndex].FootprintAt(corner.X + place.x, corner.Z + place.z);

    void OnTileObjectVisibilityChange(long cullID, object? tileObject, bool visible) =>
        UpdateVisibility((TileObjectData)tileObject!, visible);

    void UpdateVisibility(TileObjectData tileObject, bool isInView)
    {
        bool isSeen = isInView && !IsIDTaken(tileObject);
        bool appears = isSeen && !tileObject.IsObjActive();

        // The camera height may have changed while the object was out of view.
        if (appears && tileObject.objectType == TileObjectType.ScaleDecorationObject)
            tileObject.SetScale(objectScale * tileObject.baseScale);

        SetObjectActiveOnly(tileObject, isSeen);
    }

    void SetObjectActiveOnly(TileObjectData tileObject, bool active)
    {
        if (tileObject.SetObjActive(active)) onActiveStateChangeCallback?.Invoke(tileObject);
    }

    int[]? ReserveIDs(ITileData? tile)
    {
        if (tile == null) return null;

        var first = new int[tile.lodCount];
        for (int lod = 0; lod < first.Length; lod++)
            first[lod] = map.data.ReserveCustomObjectIDs(tile.CountOf(lod));
        return first;
    }
}
