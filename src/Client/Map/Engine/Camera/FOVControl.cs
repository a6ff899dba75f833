namespace Skeln.Map;

/// <summary>Gives a scene its own field of view. The scene has to call <see cref="UpdateFOV"/>.</summary>
public sealed class FOVControl : Component
{
    public FOVConfig? config;

    float lastCameraHeight;

    public void UpdateFOV()
    {
        if (config == null || Map.currentMap == null || MapCameraMgr.MapCamera is not { } cameras) return;

        float height = cameras.transform.Position.Y;
        if (Utils.Approximately(height, lastCameraHeight)) return;

        lastCameraHeight = height;
        cameras.fieldOfView = config.GetFOV(height);
    }

    public float GetFOV(float cameraHeight) => config.Alive?.GetFOV(cameraHeight) ?? 15;
}
