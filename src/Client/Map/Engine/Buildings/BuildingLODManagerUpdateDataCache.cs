namespace Skeln.Map;

/// <summary>What all clusters ask of the camera in a frame.</summary>
public static class BuildingLODManagerUpdateDataCache
{
    /// <summary>The camera is, or was a frame ago, low enough for a city to be more than its main building.</summary>
    public static bool isValidUpperHeight { get; private set; }

    /// <summary>The camera is, or was a frame ago, so high that buildings grow.</summary>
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
