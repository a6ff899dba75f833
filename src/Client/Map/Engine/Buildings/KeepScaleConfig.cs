namespace Skeln.Map;

/// <summary>How objects on the map keep their size on the screen while the camera rises.</summary>
public sealed class KeepScaleConfig : DataAsset
{
    /// <summary>In degrees.</summary>
    public float cameraFovWhenScaleIsOne = 40;

    public float cameraHeightWhenScaleIsBaseScale = 18;
    public float cameraBaseScale = 1;

    /// <summary>The range of camera heights in which the size is kept.</summary>
    public float minimumCameraHeight = 15, maximumCameraHeight = 18;

    public float maximumCameraHeightWhenCityIsInCenter = 16.6f;
}
