namespace Skeln.Map;

/// <summary>Woods and all else that stands on the land.</summary>
public sealed class MapLayerFront(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Front;

    static GridModelLayer? Front => Map.currentMap?.frontLayer;

    public override void OnShowNPC(long npcId, Vector3 center, float radius) => Front?.OnShowNPC(npcId, center, radius);
    public override void OnHideNPC(long npcId) => Front?.OnHideNPC(npcId);

    /// <summary>Where nothing may be built, on the tiles in view.</summary>
    public void ShowObstacle(bool visible) => Front?.ShowObstacles(visible);
}

/// <summary>Things that reach over several tiles. The game's own map has none.</summary>
public sealed class MapLayerDecoration(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Decoration;

    static GridModelLayer2? Decoration => Map.currentMap?.decorationLayer;

    public override void OnShowNPC(long npcId, Vector3 center, float radius) => Decoration?.OnShowNPC(npcId, center, radius);
    public override void OnHideNPC(long npcId) => Decoration?.OnHideNPC(npcId);
}
