namespace Skeln.Map;

/// <summary>
/// Covers the change of the terrain's level with a picture of the whole map, which fades in when the camera rises and out when it goes
/// down. The game uses <see cref="RadialFadingTransition"/> instead.
/// </summary>
public sealed class FadingTransition : IGroundLayerLODSwitchTransitionHandler
{
    const float FarZoom = 13;

    readonly float duration;
    readonly SceneObject plane;
    readonly Material material;

    /// <param name="size">The side length of the square, which is centred on the map.</param>
    /// <param name="renderQueue">0 to use the queue for transparent objects.</param>
    public FadingTransition(float duration, Texture texture, float size, Vector3 mapCenter, int renderQueue)
    {
        this.duration = duration;
        plane = GroundPlane.Create("Fading Transition", new(size), texture);
        plane.Transform.Position = mapCenter - new Vector3(size, 0, size) / 2;
        material = new(Shader.Find("Unlit/GroundFading")!) { MainTexture = texture, Color = Color.White with { A = 0 } };
        if (renderQueue > 0) material.Queue = renderQueue;
        plane.Get<MeshRenderer>().Material = material;
    }

    public void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter)
    {
        if (lastLOD < curLOD)
        {
            plane.Active = true;
            if (forceToCameraHeight > 0)
            {
                MapCameraMgr.MoveCameraToTarget(
                    newViewCenter.X, newViewCenter.Z, FarZoom, moveDuration: 0, zoomDuration: duration, onReach: null,
                    forceMoving: false, clampToBorder: false);
            }
        }

        MapCameraMgr.EnableGestures(false);
    }

    public bool UpdateTransition(int lastLOD, int curLOD, float percentage)
    {
        SetAlpha(lastLOD < curLOD ? percentage : 1 - percentage);
        return false;
    }

    public void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight)
    {
        if (lastLOD > curLOD) plane.Active = false;
        MapCameraMgr.EnableGestures(true);
    }

    public float GetTransitionDuration() => duration;
    public void SetAlpha(float alpha) => material.Color = material.Color with { A = alpha };
    public void OnDestroy() => plane.Alive?.Destroy();
}
