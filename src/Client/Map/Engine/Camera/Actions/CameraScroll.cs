namespace Skeln.Map;

/// <summary>Zooms with the mouse wheel, in steps that are longer when the camera is higher. A notch may consist of several steps.</summary>
public sealed class CameraScroll(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    /// <summary>Ignores the wheel when it zooms in at the minimum height or out at the maximum height.</summary>
    public bool hasHeightLimit { get; set; }

    public override void Update(Vector3 currentCameraPos)
    {
        isFinished = true;
        if (!on || MapTouchManager.touchCount != 1) return;

        var touch = MapTouchManager.GetTouch(0);
        float scroll = touch.scrollDelta.Y;
        if (scroll == 0 || touch.blockUIDrag) return;

        float lowest = MapCameraMgr.currentMinimumHeight;
        float highest = MapCameraMgr.cameraSetting.cameraMaxHeight;
        float height = currentCameraPos.Y;
        bool isAtLimit = scroll > 0 ? height <= lowest : height > lowest && height >= highest;
        if (hasHeightLimit && isAtLimit) return;

        // Each step starts from the current view, so that several steps add up.
        Reset();
        enabled = true;
        float share = Math.Clamp((height - lowest) / (highest - lowest), 0, 1);

        // A step changes the view by 8 % at the minimum height and by 23 % at the maximum.
        float step = Utils.SmoothStep(.08f, .23f, share);
        TouchZoomed(touch.position, 1 - step * MathF.Sign(scroll));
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
        float scroll = on && MapTouchManager.touchCount == 1 ? MapTouchManager.GetTouch(0).scrollDelta.Y : 0;
        Reset();
        isFinished = scroll == 0;
        if (scroll != 0) ZoomAt(Input.Pointer, -Step * MathF.Sign(scroll));
    }

    public override Vector3 GetTargetPosition() => mCameraPos;
}
