namespace DeepUI;

public enum BlurType
{
    /// <summary>Blurs the live screen.</summary>
    Normal,

    /// <summary>Returns one blurred picture of the screen.</summary>
    ScreenShot,

    /// <summary>Returns one sharp picture of the screen.</summary>
    ScreenShotOriginal,
}

public sealed record BlurData(float blur_size = 1, int blur_iteration = 4, int blur_down_sample = 4, float blur_spread = 1);
