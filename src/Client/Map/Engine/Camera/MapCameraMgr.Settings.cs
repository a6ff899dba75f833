namespace Skeln.Map;

/// <summary>The camera settings, and the limits for the camera.</summary>
public static partial class MapCameraMgr
{
    static readonly Dictionary<string, MapCameraSetting> cameraHeightSettings = [];

    static MapCameraBorderClampByCurve? mBorderClamp => MapCameraRoot.Alive?.Find<MapCameraBorderClampByCurve>();

    /// <summary>The active setting.</summary>
    public static MapCameraSetting cameraSetting { get; private set; } = new();

    public static KeepScaleConfig? buildingScaleConfig => cameraSetting.buildingScaleConfig;

    /// <summary>The current minimum height. The camera may go lower over cities than over open land.</summary>
    public static float currentMinimumHeight { get; set; }

    /// <summary>Whether the view keeps a margin to the border, if the camera setting defines one.</summary>
    public static bool clampBorder { get; set; }

    /// <summary>How far the view may go beyond its range.</summary>
    public static float bounceRange
    {
        set => mBorderClamp.Alive?.SetBounceRange(value);
    }

    public static void SetActiveCameraSetting(string name)
    {
        if (cameraHeightSettings.TryGetValue(name, out var setting))
            SetActiveCameraSetting(setting);
        else
            D.Error("Invalid camera setting " + name);
    }

    public static void SetActiveCameraSetting(MapCameraSetting setting)
    {
        cameraSetting = setting;

        // The limit of the previous setting may be too high for this one.
        currentMinimumHeight = setting.cameraMinHeight;
        SetBorderClampConfig(null, null);
        globalActions.NotifySettingChange(setting);
        if (MapCameraRoot != null)
            MapCameraRoot.Transform.Euler = new(setting.rotationXAngle, setting.rotationYAngle, 0);
    }

    /// <summary>Returns 0 for an unknown name.</summary>
    public static float GetCameraHeight(string settingName) => cameraSetting.GetCameraHeightSetting(settingName)?.cameraHeight ?? 0;

    /// <inheritdoc cref="GetCameraHeight"/>
    public static float GetCameraZoom(string settingName)
    {
        if (cameraSetting.GetCameraHeightSetting(settingName) is not { } level) return 0;

        return Map.currentMap?.CalculateCameraZoom(level.cameraHeight) ?? 0;
    }

    /// <summary>Overrides the height limits of the setting until <see cref="ClearCameraZoomRange"/> is called.</summary>
    public static void SetCameraZoomRange(float minHeight, float maxHeight) =>
        cameraSetting.SetCustomCameraHeightRange(minHeight, maxHeight);

    public static void ClearCameraZoomRange() => cameraSetting.ClearCustomCameraHeightRange();

    /// <summary>Restricts the view to a range, instead of the whole map.</summary>
    public static void SetCameraMoveLookAtRange(float minX, float minZ, float maxX, float maxZ) =>
        mBorderClamp.Alive?.SetLookAtRange(minX, minZ, maxX, maxZ);

    public static Rect GetCameraMoveLookAtRange() => mBorderClamp.Alive?.GetLookAtRange() ?? default;

    public static void ClearCameraMoveLookAtRange() => mBorderClamp.Alive?.ClearLookAtRange();

    /// <param name="xConfig">Null to use the one from the setting.</param>
    /// <param name="zConfig">Null to use the one from the setting.</param>
    public static void SetBorderClampConfig(BorderClampConfig? xConfig, BorderClampConfig? zConfig)
    {
        if (mBorderClamp.Alive is not { } clamp) return;

        clamp.xClampConfig = xConfig.Alive ?? Load(cameraSetting.xBorderClampConfigPath);
        clamp.zClampConfig = zConfig.Alive ?? Load(cameraSetting.zBorderClampConfigPath);

        static BorderClampConfig? Load(string path) => path == "" ? null : MapModuleResourceMgr.LoadResource<BorderClampConfig>(path);
    }

    public static Vector3 ClampPosition(Vector3 cameraPos, bool clampBorder) =>
        mBorderClamp.Alive?.ClampPosition(cameraPos, clampBorder) ?? cameraPos;

    static void LoadSettings()
    {
        cameraHeightSettings.Clear();
        foreach (string name in MapModule.cameraSettings ?? [])
        {
            var setting = new MapCameraSetting();
            setting.Load(MapModule.configResDirectory + name + ".bytes");
            cameraHeightSettings.Add(name, setting);
            if (cameraHeightSettings.Count == 1) SetActiveCameraSetting(setting);
        }
    }
}
