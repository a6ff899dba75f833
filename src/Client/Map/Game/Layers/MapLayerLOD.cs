namespace Skeln.Map;

/// <summary>Tells at which level of the map the camera is.</summary>
public sealed class MapLayerLOD(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    /// <summary>Fired with the new level and the camera's height.</summary>
    public event Action<int, float>? OnLODChanged;

    protected override MapLayerBase? EngineLayer => Map.currentMap?.lodLayer;

    public override int GetCurrentLOD() => Math.Max(0, base.GetCurrentLOD());
    public int GetLODFromCameraHeight(float height) => EngineLayer?.GetLayerData()?.GetLODFromCameraHeight(height) ?? 0;

    protected override void OnLODChange() => OnLODChanged?.Invoke(GetCurrentLOD(), MapCameraMgr.currentCameraHeight);
}
