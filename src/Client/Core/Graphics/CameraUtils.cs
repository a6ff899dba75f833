namespace UI;

/// <summary>Widens its camera's view on very tall screens, so that they show no less from side to side.</summary>
public sealed class CameraUtils : Component
{
    const float DesignWidth = 1080;
    const float DesignHeight = 1920;

    /// <summary>How much taller than the design a very tall screen is; 1 for all others.</summary>
    public static float ScreenAdaptation()
    {
        bool isVeryTall = Screen.Height >= 2 * Screen.Width;
        return isVeryTall ? DesignWidth / Screen.Width * Screen.Height / DesignHeight : 1;
    }

    protected override void OnStart()
    {
        var camera = SceneObject.Get<Camera>();
        camera.FieldOfView *= ScreenAdaptation();
        camera.HalfHeight *= ScreenAdaptation();
    }
}
