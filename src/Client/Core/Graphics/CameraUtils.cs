namespace UI;

/// <summary>Widens its camera's view on very tall screens, so that they show no less from side to side.</summary>
public sealed class CameraUtils : Component
{
    /// <summary>How much taller than the design a very tall screen is; 1 for all others.</summary>
    public static float ScreenAdaptation() => Screen.Height >= 2 * Screen.Width ? 1080f / Screen.Width * Screen.Height / 1920 : 1;

    protected override void OnStart()
    {
        var camera = SceneObject.Get<Camera>();
        camera.FieldOfView *= ScreenAdaptation();
        camera.HalfHeight *= ScreenAdaptation();
    }
}
