namespace Skeln;

/// <summary>Graphics quality, as one of six tiers. It is saved, and doesn't affect the size of the window.</summary>
public static class GameQuality
{
    public enum RenderQuality { LowestQuality, LowQuality, MediumLowQuality, MediumQuality, HighQuality, VeryHighQuality }

    const string StoreKey = "GameQuality";

    /// <summary>Marks the stored tier as valid. Tiers from earlier versions lack this mark and are ignored.</summary>
    const string ChosenKey = "GameQualityChosen";

    /// <summary>Shader level of the high tier. Below it, shaders skip expensive details that are hardly visible.</summary>
    const int FullShaderLOD = 500;

    /// <summary>Maximum height or width (whichever is shorter) of the rendered image below the high tier, in pixels.</summary>
    const int LowTierMaxPixels = 720;

    /// <summary>Frame rate below the high tier.</summary>
    public static int LockMaxFPS_Low = 30;

    /// <summary>Frame rate from the high tier upwards. The program raises it at startup.</summary>
    public static int LockMaxFPS_Height = 30;

    internal static int s_Quality = -1;

    /// <summary>Raised whenever a tier has been applied.</summary>
    public static event Action? QualityChanged;

    /// <summary>If no tier has been applied yet, reading this applies the stored one, or else the default.</summary>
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

    /// <summary>Render resolution in the current tier.</summary>
    public static int ScreenWidth => Screen.RenderSize(RawScreenW, RawScreenH).Width;
    public static int ScreenHeight => Screen.RenderSize(RawScreenW, RawScreenH).Height;

    static bool IsHigh => Quality >= (int)RenderQuality.HighQuality;

    /// <summary>Any desktop can handle the high tier.</summary>
    public static RenderQuality GetDefaultQualityEnum() => RenderQuality.HighQuality;
    public static int GetDefaultQuality() => (int)GetDefaultQualityEnum();

    /// <summary>Clamps the value to the available tiers.</summary>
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

    /// <summary>From the high tier upwards, the game renders at the full resolution of the window.</summary>
    public static void ChangeQualityScreen() => Screen.MaxShortSide = IsHigh ? int.MaxValue : LowTierMaxPixels;

    public static void ChangeLockMaxFPS() => App.TargetFrameRate = IsHigh ? LockMaxFPS_Height : LockMaxFPS_Low;

    public static void SetReplacementShaderLOD(int lod) => Shader.Global.Switch("SIMPLE", lod < FullShaderLOD);

    /// <summary>Sets the shader level of the current tier. The high tier has the full level.</summary>
    public static void ResetReplacementShaderLOD() => SetReplacementShaderLOD(Quality * 50 + 300);

    static int StoredOrDefault()
    {
        int stored = KeyStore.Has(ChosenKey) ? KeyStore.GetInt(StoreKey) : -1;
        return stored >= 0 ? stored : GetDefaultQuality();
    }
}
