namespace Skeln.Map;

/// <summary>Stores the objects by their cells, and shows those whose cells are in view.</summary>
public sealed class DynamicObjectLayerData : MapLayerData
{
    readonly List<IDynamicObjectData>[] regions;

    /// <summary>Objects outside the map. They aren't shown or hidden when the view moves.</summary>
    readonly List<IDynamicObjectData> invalidRegion = [];

    readonly Dictionary<int, IDynamicObjectData> allObjects = new(1000);
    readonly List<IDynamicObjectData> overlappedObjects = [];
    Action<IDynamicObjectData, int>? objectActionStateChangeCallback;
    Rect2D cells = Rect2D.empty;

    public DynamicObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : base(header, config) =>
        regions = [.. Enumerable.Range(0, horizontalTileCount * verticalTileCount).Select(_ => new List<IDynamicObjectData>())];

    public void SetObjectActiveStateChangeCallback(Action<IDynamicObjectData, int> callback) => objectActionStateChangeCallback = callback;

    public override bool Contains(int objectID) => allObjects.ContainsKey(objectID);

    /// <exception cref="ArgumentException">The id is already in use. Remove that object first.</exception>
    public void AddObject(IDynamicObjectData obj)
    {
        allObjects.Add(obj.GetEntityID(), obj);
        var (x, y) = FromWorldPositionToCoordinate(obj.GetPosition());
        bool isOnMap = (uint)x < horizontalTileCount && (uint)y < verticalTileCount;
        obj.SetGridIndex(isOnMap ? x + y * horizontalTileCount : -1);
        RegionOf(obj).Add(obj);

        bool isInView = isOnMap ? cells.Contains(x, y) : Utils.RectOverlap(obj.GetBounds(), Map.currentMap!.viewport);
        SetObjectActive(obj, isInView && !IsHidden(currentLOD), currentLOD);
    }

    public bool RemoveObject(int objectID)
    {
        if (!allObjects.Remove(objectID, out var removed)) return false;

        SetObjectActive(removed, active: false, currentLOD);
        RegionOf(removed).Remove(removed);
        return true;
    }

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        bool lodChanged = FollowZoom(newZoom);

        var before = cells;
        cells = CellsIn(newViewport);
        if (cells == before && !lodChanged) return false;

        if (lodChanged)
        {
            // The objects may have different models at the new level, so all are hidden first.
            SetCellsActive(before, except: Rect2D.empty, active: false, lastLOD);
            SetCellsActive(cells, except: Rect2D.empty, active: true, currentLOD);
        }
        else
        {
            SetCellsActive(before, except: cells, active: false, currentLOD);
            SetCellsActive(cells, except: before, active: true, currentLOD);
        }

        return lodChanged;
    }

    public override void RefreshObjectsInViewport() => SetCellsActive(cells, except: Rect2D.empty, active: true, currentLOD);

    /// <summary>Adds the objects that touch the circle to the list. Each object counts as a circle with the width of its bounds.</summary>
    public void GetOverlappedObjects(Vector3 center, float radius, List<IDynamicObjectData> objects)
    {
        foreach (var mapObject in allObjects.Values)
        {
            float maxDistance = mapObject.GetBounds().Width / 2 + radius;
            if (Vector3.DistanceSquared(mapObject.GetPosition(), center) <= maxDistance * maxDistance) objects.Add(mapObject);
        }
    }

    public void ToggleOverlappedObjectsVisibility(Vector3 center, float radius, bool visible)
    {
        overlappedObjects.Clear();
        GetOverlappedObjects(center, radius, overlappedObjects);
        foreach (var touched in overlappedObjects) SetObjectActive(touched, visible, currentLOD);
    }

    public override void OnDestroy()
    {
        foreach (var region in regions) region.Clear();
        invalidRegion.Clear();
        allObjects.Clear();
    }

    List<IDynamicObjectData> RegionOf(IDynamicObjectData obj)
    {
        int index = obj.GetGridIndex();
        return index >= 0 ? regions[index] : invalidRegion;
    }

    void SetCellsActive(Rect2D area, Rect2D except, bool active, int lod)
    {
        bool isShown = active && !IsHidden(lod);
        foreach (var (x, y) in area)
        {
            if (except.Contains(x, y)) continue;

            foreach (var mapObject in regions[x + y * horizontalTileCount])
                SetObjectActive(mapObject, isShown, lod);
        }
    }

    void SetObjectActive(IDynamicObjectData obj, bool active, int lod)
    {
        if (obj.SetObjActive(active)) objectActionStateChangeCallback?.Invoke(obj, lod);
    }
}

/// <summary>An object of the <see cref="DynamicObjectLayer"/>.</summary>
public interface IDynamicObjectData : IPlacedObjectData
{
    /// <summary>Returns the cell that the layer has assigned to the object, or -1 outside the map.</summary>
    int GetGridIndex();

    void SetGridIndex(int index);
}

/// <summary>An object that shows one of the map's templates.</summary>
public sealed class DynamicEntity(
    int id, ObjectFlag flag, Vector3 position, Quaternion rotation, Vector3 scale, ModelTemplate? modelTemplate)
    : ModelData(id, flag, position, rotation, scale, modelTemplate, calculateBounds: true), IDynamicObjectData
{
    int gridIndex;

    public int GetGridIndex() => gridIndex;
    public void SetGridIndex(int index) => gridIndex = index;
}
