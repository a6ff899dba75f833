namespace Skeln.Map;

/// <summary>The camera's location relative to a city, which determines its minimum height.</summary>
public enum CameraAutoUpdateState { InCityRange, InTransitionRange, InWorld }

/// <summary>Sets the minimum height of the camera. The values reported by cities only apply to one update.</summary>
public sealed class CameraAutoUpdateHeight : CameraAction
{
    Vector3 currentCameraPos;
    bool isInCityRange;
    float? minimumTransitionHeight;

    public CameraAutoUpdateHeight(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    /// <summary>Reports the minimum height for a city. If there are several cities, the lowest value is used.</summary>
    public void SetMinimumHeight(float height, CameraAutoUpdateState state)
    {
        isInCityRange |= state == CameraAutoUpdateState.InCityRange;
        if (state == CameraAutoUpdateState.InTransitionRange && height != 0)
            minimumTransitionHeight = MathF.Min(height, minimumTransitionHeight ?? height);
    }

    public override void Update(Vector3 currentCameraPos)
    {
        this.currentCameraPos = currentCameraPos;
        if (minimumTransitionHeight != null) enabled = true;

        var setting = MapCameraMgr.cameraSetting;
        MapCameraMgr.currentMinimumHeight = isInCityRange
            ? setting.cameraMinHeight
            : minimumTransitionHeight ?? setting.cameraWorldMapMinHeight;
    }

    public override void PostUpdate()
    {
        isInCityRange = false;
        minimumTransitionHeight = null;
    }

    public override Vector3 GetTargetPosition() => currentCameraPos;
}
