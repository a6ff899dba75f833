namespace Skeln.Map;

/// <summary>One size for all objects of a layer, by the camera's height. Several settings may each care for a range of heights.</summary>
public sealed class KeepScaleUpdater(params KeepScaleConfig?[] scaleConfigs)
{
    /// <summary>0 until one of the settings has applied.</summary>
    public float currentScaleFactor { get; private set; }

    /// <returns>0 when the camera was and is outside of all ranges.</returns>
    public float UpdateObjectScaleAtHeight()
    {
        float height = MapCameraMgr.MapCamera!.transform.Position.Y, last = MapCameraMgr.lastCameraHeight;
        for (int i = 0; i < scaleConfigs.Length; i++)
        {
            if (scaleConfigs[i].Alive is not { } range) continue;

            bool staysAbove = MathF.Min(last, height) > range.maximumCameraHeight, staysBelow = MathF.Max(last, height) < range.minimumCameraHeight;
            if (staysAbove || staysBelow) continue;

            return currentScaleFactor = GetScaleAtHeight(i, Math.Clamp(height, range.minimumCameraHeight, range.maximumCameraHeight));
        }

        return 0;
    }

    public float GetScaleAtHeight(int idx, float cameraHeight)
    {
        var range = scaleConfigs[idx]!;
        float width = Utils.CalculateViewportWidth(Map.currentMap!.GetCameraFOVAtHeight(cameraHeight));
        return width / Utils.CalculateViewportWidth(range.cameraFovWhenScaleIsOne) * range.cameraBaseScale * cameraHeight / range.cameraHeightWhenScaleIsBaseScale;
    }
}
