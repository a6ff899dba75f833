namespace Skeln.Map;

/// <summary>Camera state of the current frame, shared by all clusters.</summary>
public static class BuildingLODManagerUpdateDataCache
{
    /// <summary>True if the camera is, or was before its last move, low enough for cities to show more than their main building.</summary>
    public static bool isValidUpperHeight { get; private set; }

    /// <summary>True if the camera is, or was before its last move, high enough for buildings to grow.</summary>
    public static bool isValidLowerHeight { get; private set; }

    public static void Update()
    {
        if (MapCameraMgr.buildingScaleConfig.Alive is not { } range) return;

        float now = MapCameraMgr.currentCameraHeight;
        float before = MapCameraMgr.lastCameraHeight;
        isValidUpperHeight = MathF.Min(now, before) <= range.maximumCameraHeight;
        isValidLowerHeight = MathF.Max(now, before) >= range.minimumCameraHeight;
    }
}
