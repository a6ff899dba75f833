namespace Skeln.Map;

/// <summary>A layer's objects, and which of them are shown. The heirs decide that from the view; the layer's own view hears of each change.</summary>
public abstract class MapObjectLayerData : MapLayerData
{
    /// <summary>One for all layers: it is heard before the next change.</summary>
    static readonly GMMapObjectTransformChange mTransformChangeEvent = new();

    readonly Dictionary<int, IMapObjectData> mObjects = new(1000);
    readonly Dictionary<int, IMapObjectData> mVisibleObjects = [];
    readonly int mFrameActionQueueIndex;
    Action<IMapObjectData, int>? mOnActiveStateChangeCallback;

    protected MapObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, List<ModelLODGroup>? groups = null) : base(header, config)
    {
        lodGroups = groups ?? [];
        mFrameActionQueueIndex = Map.currentMap!.AddFrameActionQueue(MapCoreDef.MAP_TERRAIN_TILE_QUEUE);
    }

    /// <summary>While the objects of the file are added.</summary>
    public bool isLoading { get; set; }

    /// <summary>Objects come and go when a frame has room for it, not at once.</summary>
    public bool useFrameAction { get; set; }

    public List<ModelLODGroup> lodGroups { get; }
    public int objectCount => mObjects.Count;
    public IReadOnlyDictionary<int, IMapObjectData> objects => mObjects;
    public IReadOnlyDictionary<int, IMapObjectData> visibleObjects => mVisibleObjects;

    /// <summary>To be walked through in every frame: the other way would make garbage.</summary>
    protected Dictionary<int, IMapObjectData>.ValueCollection ShownNow => mVisibleObjects.Values;

    protected Action<IMapObjectData>? ScaleChanged { get; private set; }

    public abstract IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius);
    public abstract void GetObjectInBounds(Rect bounds, List<IMapObjectData> found);

    public override void OnDestroy()
    {
        foreach (int id in mObjects.Keys) Map.currentMap?.DestroyObject(id);
        mObjects.Clear();
        mVisibleObjects.Clear();
    }

    /// <returns>False for an id that is there already, and for what this layer doesn't take.</returns>
    public bool AddObjectData(IMapObjectData data)
    {
        int id = data.GetEntityID();
        if (!IsAbleToAdd(data) || !mObjects.TryAdd(id, data)) return false;

        Map.currentMap!.data.GetOrCreateModelTemplate(id, data.GetAssetPath(0), tileModelTemplate: false, preload: false);
        OnAddObjectData(data);
        if (data.IsObjActive()) mVisibleObjects.TryAdd(id, data);
        return true;
    }

    /// <summary>Its view stays; that is for the layer to remove.</summary>
    public bool RemoveObjectData(int objectDataID)
    {
        if (GetObjectData(objectDataID) is not { } data) return false;

        OnRemoveObjectData(data);
        mObjects.Remove(objectDataID);
        mVisibleObjects.Remove(objectDataID);
        Map.currentMap!.DestroyObject(objectDataID);
        Map.currentMap.data.SetObjectUsedModelTemplate(objectDataID, null);
        return true;
    }

    public IMapObjectData? GetObjectData(int objectID) => mObjects.GetValueOrDefault(objectID);
    public override bool Contains(int objectID) => mObjects.ContainsKey(objectID);

    public void SetObjectActive(IMapObjectData objectData, bool active, int lod)
    {
        if (useFrameAction) Map.currentMap!.AddFrameAction(mFrameActionQueueIndex, FrameActionSetObjectActive.Require(this, objectData, active, lod), addFirst: false);
        else SetObjectActiveFromAction(objectData, active, lod);
    }

    internal void SetObjectActiveFromAction(IMapObjectData objectData, bool active, int lod)
    {
        if (SetObjectActiveImpl(objectData, active)) mOnActiveStateChangeCallback?.Invoke(objectData, lod);
    }

    public void SetObjectPosition(int objectID, Vector3 newPos)
    {
        var data = mObjects[objectID];
        data.SetPosition(newPos);
        OnPositionChange(data);
        TellTransformChange(data);
    }

    public void SetObjectScale(int objectID, Vector3 scale)
    {
        var data = mObjects[objectID];
        data.SetScale(scale);
        OnScaleChange(data);
        TellTransformChange(data);
    }

    public void SetObjectRotation(int objectID, Quaternion rotation)
    {
        var data = mObjects[objectID];
        data.SetRotation(rotation);
        OnRotationChange(data);
        TellTransformChange(data);
    }

    public IMapObjectData? FindObjectAtExactSamePosition(Vector3 pos)
    {
        foreach (var data in mObjects.Values)
            if (Utils.Approximately(data.GetPosition(), pos, .0001f)) return data;

        return null;
    }

    /// <summary>What lies outside the new size goes.</summary>
    /// <returns>The ids of what has gone.</returns>
    public List<int> Resize(float newWidth, float newHeight)
    {
        tileWidth = newWidth;
        tileHeight = newHeight;
        layerOffset = default;
        var area = new Rect(0, 0, newWidth, newHeight);
        List<int> outside = [.. mObjects.Where(entry => !entry.Value.GetBounds().Overlaps(area)).Select(entry => entry.Key)];
        foreach (int id in outside) RemoveObjectData(id);
        return outside;
    }

    public void SetObjectActiveStateChangeCallback(Action<IMapObjectData, int> callback) => mOnActiveStateChangeCallback = callback;
    public void SetObjectScaleChangeCallback(Action<IMapObjectData> callback) => ScaleChanged = callback;

    protected abstract bool IsAbleToAdd(IMapObjectData objectData);

    /// <summary>Decides whether it starts shown.</summary>
    protected abstract void OnAddObjectData(IMapObjectData objectData);

    protected abstract void OnRemoveObjectData(IMapObjectData objectData);
    protected virtual void OnPositionChange(IMapObjectData objectData) { }
    protected virtual void OnRotationChange(IMapObjectData objectData) { }
    protected virtual void OnScaleChange(IMapObjectData objectData) { }

    /// <summary>Without telling anybody.</summary>
    protected bool SetObjectActiveImpl(IMapObjectData objectData, bool newActiveState)
    {
        if (!objectData.SetObjActive(newActiveState)) return false;

        if (newActiveState) mVisibleObjects[objectData.GetEntityID()] = objectData;
        else mVisibleObjects.Remove(objectData.GetEntityID());
        return true;
    }

    void TellTransformChange(IMapObjectData data)
    {
        mTransformChangeEvent.Set(data, id);
        Map.currentMap!.BroadcastMessage(mTransformChangeEvent);
    }
}
