/*
 * Forwards ground calls to the blend terrain layer of the current map, looked up anew on each
 * call, so without such a layer the terrain calls do nothing.
 */
namespace Skeln.Map;

public sealed class MapLayerGround(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Ground;

    static BlendTerrainLayer? Ground => Map.currentMap?.blendTerrainLayer;

    /// <summary>
    /// Clamped so that a -1 doesn't make MapMgr.GetMapLayerCurrentLOD fall back to the zoom.
    /// </summary>
    public override int GetCurrentLOD() => Math.Max(0, base.GetCurrentLOD());

    public override void Update()
    {
        base.Update();
        Ground?.UpdateLODTransition();
    }

    public void LODSwitchCameraToHeight(float cameraHeight, Vector3 viewCenter) =>
        Ground?.ForceLODSwitchTransition(viewCenter, cameraHeight);
    public void SetLODSwitchTransitionHandler(IGroundLayerLODSwitchTransitionHandler? handler) => Ground?.SetLODSwitchHandler(handler);
    public void EnableLODSwitchTransition(bool enable) => Ground?.EnableLODSwitchTransition(enable);
}
