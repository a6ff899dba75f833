namespace Skeln.Map;

/// <summary>Determines the map's level of detail from the camera height.</summary>
public sealed class MapLayerLOD(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    /// <summary>Fired with the new level of detail and the camera height.</summary>
    public event Action<int, float>? OnLODChanged;

    protected override MapLayerBase? EngineLayer => Map.currentMap?.lodLayer;

    public override int GetCurrentLOD() => Math.Max(0, base.GetCurrentLOD());
    public int GetLODFromCameraHeight(float height) => EngineLayer?.GetLayerData()?.GetLODFromCameraHeight(height) ?? 0;

    protected override void OnLODChange() => OnLODChanged?.Invoke(GetCurrentLOD(), MapCameraMgr.currentCameraHeight);
}
