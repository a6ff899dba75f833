namespace Skeln;

/// <summary>How much the picture may cost, as one of six tiers. It is remembered, and never touches the window.</summary>
public static class GameQuality
{
    public enum RenderQuality { LowestQuality, LowQuality, MediumLowQuality, MediumQuality, HighQuality, VeryHighQuality }

    const string StoreKey = "GameQuality";

    /// <summary>
    /// Marks a stored tier that counts. Earlier versions stored one at each login without this mark, when tiers changed nothing to be seen.
    /// </summary>
    const string ChosenKey = "GameQualityChosen";

    /// <summary>Below this level, the high tier's, shaders leave out what costs much and shows little.</summary>
    const int FullShaderLOD = 500;

    /// <summary>The most pixels on the picture's shorter side below the high tier.</summary>
    const int FewPixels = 720;

    /// <summary>Frames a second below the high tier.</summary>
    public static int LockMaxFPS_Low = 30;

    /// <summary>Frames a second from the high tier on. The program raises them at its start.</summary>
    public static int LockMaxFPS_Height = 30;

    internal static int s_Quality = -1;

    /// <summary>Fires after each application of a tier.</summary>
    public static event Action? QualityChanged;

    /// <summary>The first read takes the stored tier, or the default, and applies it.</summary>
    public static int Quality
    {
        get
        {
            if (s_Quality < 0) SetQuality(StoredOrDefault());
            return s_Quality;
        }
    }

    public static int RawScreenW => Screen.Width;
    public static int RawScreenH => Screen.Height;

    /// <summary>The size with which the tier lets the screen be drawn.</summary>
    public static int ScreenWidth => Screen.DrawnSize(RawScreenW, RawScreenH).Width;
    public static int ScreenHeight => Screen.DrawnSize(RawScreenW, RawScreenH).Height;

    static bool IsHigh => Quality >= (int)RenderQuality.HighQuality;

    /// <summary>Any desktop can afford the high tier.</summary>
    public static RenderQuality GetDefaultQualityEnum() => RenderQuality.HighQuality;
    public static int GetDefaultQuality() => (int)GetDefaultQualityEnum();

    /// <summary>A value beyond the tiers counts as the nearest one.</summary>
    public static void SetQuality(int quality)
    {
        quality = Math.Clamp(quality, 0, (int)RenderQuality.VeryHighQuality);
        if (quality == s_Quality) return;

        s_Quality = quality;
        ChangeQuality();
    }

    public static void ChangeQuality()
    {
        Log.Info($"SetQuality:{Quality}");
        ChangeQualityShader();
        ChangeQualityScreen();
        ChangeLockMaxFPS();
        KeyStore.Set(StoreKey, Quality);
        KeyStore.Set(ChosenKey, 1);
        KeyStore.Save();
        QualityChanged?.Invoke();
    }

    public static void ChangeQualityShader()
    {
        ResetReplacementShaderLOD();
        Shader.Global.Set("_Quality", (float)Quality);
    }

    /// <summary>From the high tier on, the picture has as many pixels as the window.</summary>
    public static void ChangeQualityScreen() => Screen.MostPixels = IsHigh ? int.MaxValue : FewPixels;

    public static void ChangeLockMaxFPS() => App.TargetFrameRate = IsHigh ? LockMaxFPS_Height : LockMaxFPS_Low;

    public static void SetReplacementShaderLOD(int lod) => Shader.Global.Switch("SIMPLE", lod < FullShaderLOD);

    /// <summary>Sets the level of the current tier. The high one has the full level.</summary>
    public static void ResetReplacementShaderLOD() => SetReplacementShaderLOD(Quality * 50 + 300);

    static int StoredOrDefault()
    {
        int stored = KeyStore.Has(ChosenKey) ? KeyStore.GetInt(StoreKey) : -1;
        return stored >= 0 ? stored : GetDefaultQuality();
    }
}
