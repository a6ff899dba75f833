namespace Skeln.Map;

/// <summary>Where the camera is, which decides how low it may go.</summary>
public enum CameraAutoUpdateState { InCityRange, InTransitionRange, InWorld }

/// <summary>Sets how low the camera may go. The cities say that anew in every frame.</summary>
public sealed class CameraAutoUpdateHeight : CameraAction
{
    Vector3 currentCameraPos;
    bool isInCityRange;
    float? minimumTransitionHeight;

    public CameraAutoUpdateHeight(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    /// <summary>Tells how low the camera may go. Of several cities the one that lets it go lowest counts.</summary>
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
