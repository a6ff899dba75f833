namespace UI;

public static partial class CameraUtils
{
    /// <summary>How much taller than the design a very tall screen is; 1 for all others.</summary>
    public static float ScreenAdaptation() => Screen.Height >= 2 * Screen.Width ? 1080f / Screen.Width * Screen.Height / 1920 : 1;
}
