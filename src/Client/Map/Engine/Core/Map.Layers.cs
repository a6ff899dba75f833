namespace Skeln.Map;

partial class Map
{
    /// <returns>False if the map already has this layer.</returns>
    public bool AddMapLayer(MapLayerBase layer)
    {
        if (mapLayers.Contains(layer)) return false;

        mapLayers.Add(layer);
        MapLayerAddEvent?.Invoke(layer);
        return true;
    }

    public int GetMapLayerCount() => mapLayers.Count;
    public int GetMapLayerIndex(MapLayerBase layer) => mapLayers.IndexOf(layer);
    public MapLayerBase? GetMapLayer(int index) => (uint)index < mapLayers.Count ? mapLayers[index] : null;
    public MapLayerBase? GetMapLayer(string layerName) => mapLayers.Find(layer => layer.name == layerName);
    public MapLayerBase? GetMapLayerByID(int layerID) => mapLayers.Find(layer => layer.id == layerID);
    public MapLayerBase? GetMapLayerOfType(Type type) => mapLayers.Find(layer => layer.GetType() == type);

    public bool RemoveMapLayerByIndex(int index)
    {
        if (GetMapLayer(index) is not { } layer) return false;

        mapLayers.RemoveAt(index);
        layer.OnDestroy();
        return true;
    }

    public bool RemoveMapLayerByID(int layerID) => RemoveMapLayerByIndex(mapLayers.FindIndex(layer => layer.id == layerID));

    /// <summary>Returns 0 if the object isn't in any layer.</summary>
    public int GetObjectLayerID(int objectID) => mapLayers.Find(layer => layer.Contains(objectID))?.id ?? 0;

    public void SetActive(bool active)
    {
        foreach (var layer in mapLayers) layer.active = active;
    }

    public void RefreshObjectsInViewport()
    {
        foreach (var layer in mapLayers) layer.RefreshObjectsInViewport();
    }

    T? LayerOf<T>() where T : MapLayerBase
    {
        // Returns the layer that was added last. Uses a plain loop, because this is called every frame while the camera moves.
        for (int i = mapLayers.Count - 1; i >= 0; i--)
            if (mapLayers[i] is T layer) return layer;

        return null;
    }
}
