namespace Skeln.Map;

/// <summary>
/// Calculates a common scale for all objects of a layer from the camera height. Each config applies to a range of heights.
/// </summary>
public sealed class KeepScaleUpdater(params KeepScaleConfig?[] scaleConfigs)
{
    readonly ScaleInfo?[] scaleInfos = Array.ConvertAll(scaleConfigs, InfoOf);

    /// <summary>0 until one of the configs has applied.</summary>
    public float currentScaleFactor { get; private set; }

    /// <returns>0 if the camera stayed above or below each of the ranges.</returns>
    public float UpdateObjectScaleAtHeight()
    {
        float height = MapCameraMgr.MapCamera!.transform.Position.Y;
        float last = MapCameraMgr.lastCameraHeight;
        for (int i = 0; i < scaleInfos.Length; i++)
        {
            if (scaleInfos[i] is not { } range) continue;

            bool staysAbove = MathF.Min(last, height) > range.maximumCameraHeight;
            bool staysBelow = MathF.Max(last, height) < range.minimumCameraHeight;
            if (staysAbove || staysBelow) continue;

            float limited = Math.Clamp(height, range.minimumCameraHeight, range.maximumCameraHeight);
            currentScaleFactor = GetScaleAtHeight(i, limited);
            return currentScaleFactor;
        }

        return 0;
    }

    public float GetScaleAtHeight(int idx, float cameraHeight)
    {
        var range = scaleInfos[idx]!;
        float factor = KeepScale.FactorAt(cameraHeight, range.cameraHeightWhenScaleIsBaseScale, range.cameraFOVWhenScaleIsBaseScale);
        return factor * range.cameraBaseScale * range.MagnificationAt(cameraHeight);
    }

    static ScaleInfo? InfoOf(KeepScaleConfig? config) => config == null ? null : new(config);
}

/// <summary>A copy of a <see cref="KeepScaleConfig"/>. Later changes to the config have no effect on it.</summary>
public sealed record ScaleInfo
{
    public ScaleInfo() { }

    public ScaleInfo(KeepScaleConfig config)
    {
        cameraHeightWhenScaleIsBaseScale = config.cameraHeightWhenScaleIsBaseScale;
        cameraBaseScale = config.cameraBaseScale;
        cameraFOVWhenScaleIsBaseScale = config.cameraFovWhenScaleIsOne;
        minimumCameraHeight = config.minimumCameraHeight;
        maximumCameraHeight = config.maximumCameraHeight;
    }

    public float cameraHeightWhenScaleIsBaseScale { get; init; } = 18;
    public float cameraBaseScale { get; init; } = 1;

    /// <summary>In degrees.</summary>
    public float cameraFOVWhenScaleIsBaseScale { get; init; } = 30;

    public float minimumCameraHeight { get; init; }
    public float maximumCameraHeight { get; init; } = 18;

    /// <summary>How much larger objects appear on the screen at the maximum height; .5 means by half. Always 0 in the game.</summary>
    public float increasedScale { get; init; }

    /// <summary>
    /// Returns the factor by which objects appear larger on the screen. Most of the growth happens just below the maximum height.
    /// </summary>
    public float MagnificationAt(float cameraHeight)
    {
        float range = maximumCameraHeight - minimumCameraHeight;
        float share = range > 0 ? Math.Clamp((cameraHeight - minimumCameraHeight) / range, 0, 1) : 0;
        return 1 + increasedScale * MathF.Pow(share, 5);
    }
}
