namespace Skeln.Map;

/// <summary>Woods and all else that stands on the land.</summary>
public sealed class MapLayerFront(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Front;

    static GridModelLayer? Front => Map.currentMap?.frontLayer;

    public override void Update()
    {
        base.Update();
        Front?.Update();
    }

    public override void OnShowNPC(long npcId, Vector3 center, float radius) => Front?.OnShowNPC(npcId, center, radius);
    public override void OnHideNPC(long npcId) => Front?.OnHideNPC(npcId);
}
