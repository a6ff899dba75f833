namespace Skeln.Map;

/// <summary>Zooms with the mouse wheel. Each notch is one step, which is longer when the camera is higher.</summary>
public sealed class CameraScroll(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    /// <summary>Ignores the wheel when it zooms in at the minimum height or out at the maximum height.</summary>
    public bool hasHeightLimit { get; set; }

    public override void Update(Vector3 currentCameraPos)
    {
        isFinished = true;
        if (!on || MapTouchManager.touchCount != 1) return;

        var touch = MapTouchManager.GetTouch(0);
        float notches = touch.scrollDelta.Y;
        if (notches == 0 || touch.blockUIDrag) return;

        float lowest = MapCameraMgr.currentMinimumHeight;
        float highest = MapCameraMgr.cameraSetting.cameraMaxHeight;
        float height = currentCameraPos.Y;
        bool isAtLimit = notches > 0 ? height <= lowest : height > lowest && height >= highest;
        if (hasHeightLimit && isAtLimit) return;

        // Each notch starts from the current view, so that several notches add up.
        Reset();
        enabled = true;
        float share = Math.Clamp((height - lowest) / (highest - lowest), 0, 1);

        // A notch changes the view by 8 % at the minimum height and by 23 % at the maximum.
        float step = Utils.SmoothStep(.08f, .23f, share);
        TouchZoomed(touch.position, 1 - step * MathF.Sign(notches));
    }

    public override Vector3 GetTargetPosition()
    {
        MapCameraMgr.SetCameraHeightChangeTargetHeight(mCameraPos.Y);
        return mCameraPos;
    }
}

/// <summary>Zooms a map without perspective with the mouse wheel. All steps have the same size.</summary>
public sealed class CameraScroll2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    const float Step = 100;

    public override void Update(Vector3 currentCameraPos)
    {
        float notches = on && MapTouchManager.touchCount == 1 ? MapTouchManager.GetTouch(0).scrollDelta.Y : 0;
        Reset();
        isFinished = notches == 0;
        if (notches != 0) ZoomAt(Input.Pointer, -Step * MathF.Sign(notches));
    }

    public override Vector3 GetTargetPosition() => mCameraPos;
}
