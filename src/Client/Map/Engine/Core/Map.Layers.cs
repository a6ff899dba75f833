namespace Skeln.Map;

partial class Map
{
    /// <returns>False when it is there already.</returns>
    public bool AddMapLayer(MapLayerBase layer)
    {
        if (mMapLayers.Contains(layer)) return false;

        mMapLayers.Add(layer);
        return true;
    }

    public int GetMapLayerCount() => mMapLayers.Count;
    public int GetMapLayerIndex(MapLayerBase layer) => mMapLayers.IndexOf(layer);
    public MapLayerBase? GetMapLayer(int index) => (uint)index < mMapLayers.Count ? mMapLayers[index] : null;
    public MapLayerBase? GetMapLayer(string layerName) => mMapLayers.Find(layer => layer.name == layerName);
    public MapLayerBase? GetMapLayerByID(int layerID) => mMapLayers.Find(layer => layer.id == layerID);
    public MapLayerBase? GetMapLayerOfType(Type type) => mMapLayers.Find(layer => layer.GetType() == type);

    public bool RemoveMapLayerByIndex(int index)
    {
        if (GetMapLayer(index) is not { } layer) return false;

        mMapLayers.RemoveAt(index);
        layer.OnDestroy();
        return true;
    }

    public bool RemoveMapLayerByID(int layerID) => RemoveMapLayerByIndex(mMapLayers.FindIndex(layer => layer.id == layerID));

    /// <summary>0 for an object that no layer has.</summary>
    public int GetObjectLayerID(int objectID) => mMapLayers.Find(layer => layer.Contains(objectID))?.id ?? 0;

    public void SetActive(bool active)
    {
        foreach (var layer in mMapLayers) layer.active = active;
    }

    public void RefreshObjectsInViewport()
    {
        foreach (var layer in mMapLayers) layer.RefreshObjectsInViewport();
    }

    T? LayerOf<T>() where T : MapLayerBase
    {
        // The last one added counts. A loop, since this is asked in every frame.
        for (int i = mMapLayers.Count - 1; i >= 0; i--)
            if (mMapLayers[i] is T layer) return layer;

        return null;
    }
}
