namespace Skeln.Map;

/// <summary>Forests and other decorations on the land.</summary>
public sealed class MapLayerFront(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Front;

    static GridModelLayer? Front => Map.currentMap?.frontLayer;

    public override void OnShowNPC(long npcId, Vector3 center, float radius) => Front?.OnShowNPC(npcId, center, radius);
    public override void OnHideNPC(long npcId) => Front?.OnHideNPC(npcId);

    /// <summary>Shows the areas where building is blocked on the tiles currently in view, or hides them again.</summary>
    public void ShowObstacle(bool visible) => Front?.ShowObstacles(visible);
}

/// <summary>Decorations that extend over several tiles. Not used by the game's own map.</summary>
public sealed class MapLayerDecoration(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Decoration;

    static GridModelLayer2? Decoration => Map.currentMap?.decorationLayer;

    public override void OnShowNPC(long npcId, Vector3 center, float radius) => Decoration?.OnShowNPC(npcId, center, radius);
    public override void OnHideNPC(long npcId) => Decoration?.OnHideNPC(npcId);
}
