namespace UI;

/// <summary>Enlarges the camera's view on very tall screens, so that its width isn't cropped.</summary>
public sealed class CameraUtils : Component
{
    const float DesignWidth = 1080;
    const float DesignHeight = 1920;

    /// <summary>For very tall screens, their ratio of height to width divided by that of the design; 1 for all others.</summary>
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
