namespace Skeln.Map;

/// <summary>What the game puts on the map itself.</summary>
public sealed class MapLayerDynamicObject(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Objects;

    static DynamicObjectLayer? Objects => Map.currentMap?.dynamicObjectLayer;

    /// <summary>Replaces what had the same id before.</summary>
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
