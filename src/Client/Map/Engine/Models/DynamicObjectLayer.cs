namespace Skeln.Map;

/// <summary>Holds what the game puts on the map and takes away again while it runs. An object is shown while its cell is in view.</summary>
public sealed class DynamicObjectLayer : MapDataLayer<DynamicObjectLayerData, DynamicObjectLayerView>
{
    const float RegionSize = 60;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.ModelLayerData record) return;

        int cols = (int)MathF.Ceiling(record.width / RegionSize);
        int rows = (int)MathF.Ceiling(record.height / RegionSize);
        var origin = OriginOf(record, setting);
        var header = new MapLayerDataHeader(record.id, record.name, rows, cols, RegionSize, RegionSize, GridType.Rectangle, origin);
        mLayerData = new(header, MapLayerLODConfig.From(record.config));
        mLayerView = new(mLayerData) { active = record.active };
        mLayerData.SetObjectActiveStateChangeCallback(mLayerView.OnObjectActiveStateChange);
        Map.currentMap!.AddMapLayer(this);
    }

    public void AddObject(IDynamicObjectData objectData) => mLayerData!.AddObject(objectData);

    /// <returns>False for an unknown id.</returns>
    public bool RemoveObject(int objectID) => mLayerData!.RemoveObject(objectID);
}

/// <summary>An object of the <see cref="DynamicObjectLayer"/>.</summary>
public interface IDynamicObjectData : IPlacedObjectData
{
    /// <summary>The cell in which the layer has put it; -1 beyond the map.</summary>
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

public sealed class DynamicObjectLayerData : MapLayerData
{
    readonly List<IDynamicObjectData>[] regions;

    /// <summary>Objects beyond the map. They stay shown or hidden as they were at first.</summary>
    readonly List<IDynamicObjectData> invalidRegion = [];

    readonly Dictionary<int, IDynamicObjectData> allObjects = new(1000);
    readonly List<IDynamicObjectData> overlappedObjects = [];
    Action<IDynamicObjectData, int>? objectActionStateChangeCallback;
    Rect2D cells = Rect2D.empty;

    public DynamicObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : base(header, config) =>
        regions = [.. Enumerable.Range(0, horizontalTileCount * verticalTileCount).Select(_ => new List<IDynamicObjectData>())];

    public void SetObjectActiveStateChangeCallback(Action<IDynamicObjectData, int> callback) => objectActionStateChangeCallback = callback;

    public override bool Contains(int objectID) => allObjects.ContainsKey(objectID);

    /// <exception cref="ArgumentException">The id is known; remove that object first.</exception>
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
        if (!allObjects.Remove(objectID, out var gone)) return false;

        SetObjectActive(gone, false, currentLOD);
        RegionOf(gone).Remove(gone);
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
            // At another level all objects get another model, so all are hidden first.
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

    public override void RefreshObjectsInViewport() => SetCellsActive(cells, Rect2D.empty, true, currentLOD);

    /// <summary>Adds the objects that touch the circle to the list.</summary>
    public void GetOverlappedObjects(Vector3 center, float radius, List<IDynamicObjectData> objects)
    {
        foreach (var known in allObjects.Values)
        {
            float reach = known.GetBounds().Width / 2 + radius;
            if (Vector3.DistanceSquared(known.GetPosition(), center) <= reach * reach) objects.Add(known);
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

            foreach (var known in regions[x + y * horizontalTileCount])
                SetObjectActive(known, isShown, lod);
        }
    }

    void SetObjectActive(IDynamicObjectData obj, bool active, int lod)
    {
        if (obj.SetObjActive(active)) objectActionStateChangeCallback?.Invoke(obj, lod);
    }
}

public sealed class DynamicObjectLayerView(DynamicObjectLayerData layerData) : MapLayerView(layerData, loadsLater: true)
{
    readonly Dictionary<int, Shown> views = [];
    readonly OptimizedSceneObjectPool objectPool = new(OnCreateSceneObject);

    public void OnObjectActiveStateChange(IDynamicObjectData data, int lod)
    {
        if (data.IsObjActive())
            ShowObject(data, lod);
        else
            HideObject(data);
    }

    public void OnObjectScaleChange(IDynamicObjectData data)
    {
        if (views.TryGetValue(data.GetEntityID(), out var shown))
            shown.Model.Transform.LocalScale = data.GetScale();
    }

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public override void OnDestroy()
    {
        foreach (var shown in views.Values) shown.Model.Destroy();
        views.Clear();
        objectPool.Clear();
        base.OnDestroy();
    }

    static SceneObject? OnCreateSceneObject(int modelTemplateID, int lod) =>
        Map.currentMap!.FindObject(modelTemplateID) is ModelTemplate template
        ? Map.currentMap.view.LoadSceneObject(template.GetLODTemplatePath(lod))
        : null;

    void ShowObject(IDynamicObjectData data, int lod)
    {
        int template = data.GetModelTemplateID();
        if (objectPool.Require(template, lod, hasHeight: false).Alive is not { } model) return;

        views[data.GetEntityID()] = new(model, template, lod);
        model.SetParent(root, keepPlace: false);
        model.Transform.LocalPosition = data.GetPosition();
        model.Transform.LocalRotation = data.GetRotation();
        if (data.GetScale().X != 0) model.Transform.LocalScale = data.GetScale();
    }

    void HideObject(IDynamicObjectData data)
    {
        if (views.Remove(data.GetEntityID(), out var shown))
            objectPool.Release(shown.Template, shown.Lod, shown.Model, hasHeight: false);
    }

    /// <summary>A model, with the template and level under which it returns to the pool.</summary>
    readonly record struct Shown(SceneObject Model, int Template, int Lod);
}
