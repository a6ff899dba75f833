namespace Skeln.Map;

/// <summary>Objects that can be added and removed at runtime.</summary>
public sealed class MapLayerDynamicObject(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Objects;

    static DynamicObjectLayer? Objects => Map.currentMap?.dynamicObjectLayer;

    /// <summary>Adds an object. Replaces an existing one with the same id.</summary>
    public void AddEntity(IDynamicObjectData objectData)
    {
        if (Objects is not { } layer) return;

        layer.RemoveObject(objectData.GetEntityID());
        layer.AddObject(objectData);
    }

    public void AddEntities(IDynamicObjectData[] objects)
    {
        foreach (var added in objects) AddEntity(added);
    }

    public void RemoveEntity(int entityID) => Objects?.RemoveObject(entityID);
}
