namespace Skeln.Map;

/// <summary>Zooms when two fingers move apart or together, and pans the map when they move in the same direction.</summary>
public sealed class CameraZoomAndPan(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    /// <summary>Fingers whose directions differ by no more than this pan the map. In degrees.</summary>
    const float PanAngle = 45;

    Vector3 targetPosition;

    /// <summary>Null without two fingers, and while they pan the map.</summary>
    Pinch? pinch;

    /// <summary>True after the fingers have panned the map, until the next zoom step or the end of the gesture.</summary>
    bool isPanning;

    /// <summary>Makes spreading the fingers do nothing at the minimum height.</summary>
    public bool hasHeightLimit { get; set; }

    public override void OnCameraSettingChange(MapCameraSetting newSetting) => Reset();

    public override void Update(Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        if (!on || MapTouchManager.touchCount != 2)
        {
            pinch = null;
            isPanning = false;
            isFinished = true;
            return;
        }

        var touch0 = MapTouchManager.GetTouch(0);
        var touch1 = MapTouchManager.GetTouch(1);
        if (Pinch.HasJustLanded(touch0) || Pinch.HasJustLanded(touch1)) return;

        if (IsPan(touch0, touch1))
            OnMove(touch0, touch1);
        else
            OnZoom(touch0, touch1);
    }

    public override Vector3 GetTargetPosition()
    {
        if (targetPosition.Y > MapCameraMgr.currentMinimumHeight)
            MapCameraMgr.SetCameraHeightChangeTargetHeight(targetPosition.Y);
        return targetPosition;
    }

    bool IsPan(IMapTouch touch0, IMapTouch touch1)
    {
        // If one finger rests, a pan that is already in progress continues.
        if (touch0.isMoved != touch1.isMoved) return isPanning;

        var way0 = touch0.position - touch0.lastPosition;
        var way1 = touch1.position - touch1.lastPosition;
        return Utils.GetAngleBetween(way0, way1) <= PanAngle;
    }

    /// <summary>Keeps the same ground under the fingers.</summary>
    void OnMove(IMapTouch touch0, IMapTouch touch1)
    {
        enabled = true;
        isPanning = true;
        pinch = null;

        var now = GroundAt(touch0.position) + GroundAt(touch1.position);
        var before = GroundAt(touch0.lastPosition) + GroundAt(touch1.lastPosition);
        targetPosition += (before - now) / 2;
    }

    void OnZoom(IMapTouch touch0, IMapTouch touch1)
    {
        float distance = Vector2.Distance(touch0.position, touch1.position);
        if (pinch is not { } last)
        {
            pinch = new(distance, distance);
            Reset();
            return;
        }

        bool spreads = distance > last.Last;
        if (hasHeightLimit && spreads && targetPosition.Y <= MapCameraMgr.currentMinimumHeight)
        {
            enabled = false;
            return;
        }

        if (!last.IsStep(distance, touch0, touch1)) return;

        enabled = true;
        isPanning = false;
        TouchZoomed((touch0.position + touch1.position) / 2, last.Rate);
        pinch = last with { Last = distance };
        targetPosition = mCameraPos;
    }

    static Vector3 GroundAt(Vector2 screenPoint) => Utils.FromScreenToWorldPosition(MapCameraMgr.MapCamera!.firstCamera, screenPoint, 0);
}

/// <summary>Zooms a map without perspective with two fingers. Keeps the same ground between them.</summary>
public sealed class CameraZoom2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    Vector3 targetPosition;
    Pinch? pinch;

    // The state when the pinch began.
    Vector3 zoomCenterStart;
    float firstTwoTouchOrthoSize;

    public override void OnCameraSettingChange(MapCameraSetting newSetting) => Reset();

    public override void Update(Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        if (!on || MapTouchManager.touchCount != 2)
        {
            pinch = null;
            isFinished = true;
            return;
        }

        var touch0 = MapTouchManager.GetTouch(0);
        var touch1 = MapTouchManager.GetTouch(1);
        if (Pinch.HasJustLanded(touch0) || Pinch.HasJustLanded(touch1)) return;

        var middle = (touch0.position + touch1.position) / 2;
        float distance = Vector2.Distance(touch0.position, touch1.position);
        if (pinch is not { } last)
            Begin(distance, middle);
        else if (last.IsStep(distance, touch0, touch1))
            Zoom(last, distance, middle);
    }

    public override Vector3 GetTargetPosition() => targetPosition;

    void Begin(float distance, Vector2 middle)
    {
        pinch = new(distance, distance);
        firstTwoTouchOrthoSize = MapCameraMgr.updatedOrthographicSize;
        zoomCenterStart = GroundAt(middle, firstTwoTouchOrthoSize);
        Reset();
    }

    void Zoom(Pinch last, float distance, Vector2 middle)
    {
        enabled = true;
        float size = last.Rate * firstTwoTouchOrthoSize;
        MapCameraMgr.updatedOrthographicSize = size;
        targetPosition -= GroundAt(middle, size) - zoomCenterStart;
        pinch = last with { Last = distance };
    }

    static Vector3 GroundAt(Vector2 screenPoint, float size) =>
        Utils.FromScreenToWorldPosition2D(MapCameraMgr.MapCamera!.firstCamera, screenPoint, size);
}
