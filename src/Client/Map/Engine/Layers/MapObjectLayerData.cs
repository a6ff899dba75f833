namespace Skeln.Map;

/// <summary>
/// The objects of a layer, and which of them are shown. The layer's view is notified when an object is shown or hidden, but not when one is
/// added or removed.
/// </summary>
public abstract class MapObjectLayerData : MapLayerData
{
    /// <summary>Shared by all layers, because every message has been handled before the next change.</summary>
    static readonly GMMapObjectTransformChange transformChangeEvent = new();

    readonly Dictionary<int, IMapObjectData> objectsById = new(1000);
    readonly Dictionary<int, IMapObjectData> visibleById = [];
    readonly int frameActionQueueIndex;
    Action<IMapObjectData, int>? onActiveStateChangeCallback;

    protected MapObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, List<ModelLODGroup>? groups = null)
        : base(header, config)
    {
        lodGroups = groups ?? [];
        frameActionQueueIndex = Map.currentMap!.AddFrameActionQueue(MapCoreDef.MAP_TERRAIN_TILE_QUEUE);
    }

    /// <summary>True while the objects from the map's file are being added.</summary>
    public bool isLoading { get; set; }

    /// <summary>Whether the work of showing and hiding objects is spread over several frames, instead of being done at once.</summary>
    public bool useFrameAction { get; set; }

    public List<ModelLODGroup> lodGroups { get; }
    public int objectCount => objectsById.Count;
    public IReadOnlyDictionary<int, IMapObjectData> objects => objectsById;
    public IReadOnlyDictionary<int, IMapObjectData> visibleObjects => visibleById;

    /// <summary>The visible objects. Unlike <see cref="visibleObjects"/>, they can be enumerated without allocating memory.</summary>
    protected Dictionary<int, IMapObjectData>.ValueCollection ShownObjects => visibleById.Values;

    protected Action<IMapObjectData>? ScaleChanged { get; private set; }

    public abstract IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius);
    public abstract void GetObjectInBounds(Rect bounds, List<IMapObjectData> found);

    public override void OnDestroy()
    {
        foreach (int id in objectsById.Keys) Map.currentMap?.DestroyObject(id);
        objectsById.Clear();
        visibleById.Clear();
    }

    /// <returns>False if the id is already in use, or if the layer doesn't accept the object.</returns>
    public bool AddObjectData(IMapObjectData data)
    {
        int id = data.GetEntityID();
        if (!IsAbleToAdd(data) || !objectsById.TryAdd(id, data)) return false;

        Map.currentMap!.data.GetOrCreateModelTemplate(id, data.GetAssetPath(0), tileModelTemplate: false, preload: false);
        OnAddObjectData(data);
        if (data.IsObjActive()) visibleById.TryAdd(id, data);
        return true;
    }

    /// <summary>Removes an object, but not its view. The layer has to remove that itself.</summary>
    public bool RemoveObjectData(int objectDataID)
    {
        if (GetObjectData(objectDataID) is not { } data) return false;

        OnRemoveObjectData(data);
        objectsById.Remove(objectDataID);
        visibleById.Remove(objectDataID);
        Map.currentMap!.DestroyObject(objectDataID);
        Map.currentMap.data.SetObjectUsedModelTemplate(objectDataID, null);
        return true;
    }

    public IMapObjectData? GetObjectData(int objectID) => objectsById.GetValueOrDefault(objectID);
    public override bool Contains(int objectID) => objectsById.ContainsKey(objectID);

    public void SetObjectActive(IMapObjectData objectData, bool active, int lod)
    {
        if (useFrameAction)
        {
            Map.currentMap!.AddFrameAction(
                frameActionQueueIndex, FrameActionSetObjectActive.Require(this, objectData, active, lod), addFirst: false);
        }
        else
        {
            SetObjectActiveFromAction(objectData, active, lod);
        }
    }

    internal void SetObjectActiveFromAction(IMapObjectData objectData, bool active, int lod)
    {
        if (SetObjectActiveImpl(objectData, active)) onActiveStateChangeCallback?.Invoke(objectData, lod);
    }

    public void SetObjectPosition(int objectID, Vector3 newPos)
    {
        var data = objectsById[objectID];
        data.SetPosition(newPos);
        OnPositionChange(data);
        NotifyTransformChange(data);
    }

    public void SetObjectScale(int objectID, Vector3 scale)
    {
        var data = objectsById[objectID];
        data.SetScale(scale);
        OnScaleChange(data);
        NotifyTransformChange(data);
    }

    public void SetObjectRotation(int objectID, Quaternion rotation)
    {
        var data = objectsById[objectID];
        data.SetRotation(rotation);
        OnRotationChange(data);
        NotifyTransformChange(data);
    }

    public IMapObjectData? FindObjectAtExactSamePosition(Vector3 pos)
    {
        foreach (var data in objectsById.Values)
            if (Utils.Approximately(data.GetPosition(), pos, .0001f)) return data;

        return null;
    }

    /// <summary>Moves the layer to the origin, resizes it, and removes the objects outside its new area.</summary>
    /// <returns>The ids of the removed objects.</returns>
    public List<int> Resize(float newWidth, float newHeight)
    {
        tileWidth = newWidth;
        tileHeight = newHeight;
        layerOffset = default;
        var area = new Rect(0, 0, newWidth, newHeight);
        List<int> outside = [.. objectsById.Where(entry => !entry.Value.GetBounds().Overlaps(area)).Select(entry => entry.Key)];
        foreach (int id in outside) RemoveObjectData(id);
        return outside;
    }

    public void SetObjectActiveStateChangeCallback(Action<IMapObjectData, int> callback) => onActiveStateChangeCallback = callback;
    public void SetObjectScaleChangeCallback(Action<IMapObjectData> callback) => ScaleChanged = callback;

    protected abstract bool IsAbleToAdd(IMapObjectData objectData);

    /// <summary>Registers a new object, and decides whether it is initially shown.</summary>
    protected abstract void OnAddObjectData(IMapObjectData objectData);

    protected abstract void OnRemoveObjectData(IMapObjectData objectData);
    protected virtual void OnPositionChange(IMapObjectData objectData) { }
    protected virtual void OnRotationChange(IMapObjectData objectData) { }
    protected virtual void OnScaleChange(IMapObjectData objectData) { }

    /// <summary>Shows or hides an object without notifying the view.</summary>
    protected bool SetObjectActiveImpl(IMapObjectData objectData, bool newActiveState)
    {
        if (!objectData.SetObjActive(newActiveState)) return false;

        if (newActiveState)
            visibleById[objectData.GetEntityID()] = objectData;
        else
            visibleById.Remove(objectData.GetEntityID());
        return true;
    }

    void NotifyTransformChange(IMapObjectData data)
    {
        transformChangeEvent.Set(data, id);
        Map.currentMap!.BroadcastMessage(transformChangeEvent);
    }
}
