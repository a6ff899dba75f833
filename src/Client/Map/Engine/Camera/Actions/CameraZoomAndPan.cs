namespace Skeln.Map;

/// <summary>Zooms when two fingers spread or close, and moves the map when they go the same way.</summary>
public sealed class CameraZoomAndPan(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    /// <summary>Fingers whose ways differ by less than this move the map. In degrees.</summary>
    const float PanAngle = 45;

    Vector3 targetPosition;
    float firstTwoTouchDist, lastTwoTouchDist;
    bool isTwoTouchZooming;
    bool isMoving;

    /// <summary>Makes spreading the fingers do nothing at the lowest height.</summary>
    public bool hasHeightLimit { get; set; }

    public override void OnCameraSettingChange(MapCameraSetting newSetting) => Reset();

    public override void Update(Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        if (!on || MapTouchManager.touchCount != 2)
        {
            isTwoTouchZooming = false;
            isMoving = false;
            isFinished = true;
            return;
        }

        var touch0 = MapTouchManager.GetTouch(0);
        var touch1 = MapTouchManager.GetTouch(1);
        if (HasJustLanded(touch0) || HasJustLanded(touch1)) return;

        if (IsPan(touch0, touch1))
        {
            enabled = true;
            isTwoTouchZooming = false;
            targetPosition = OnMove(touch0, touch1);
            return;
        }

        if (!isTwoTouchZooming) InitZooming(Vector2.Distance(touch0.position, touch1.position));
        OnZoom(touch0, touch1);
    }

    public override Vector3 GetTargetPosition()
    {
        if (targetPosition.Y > MapCameraMgr.currentMinimumHeight)
            MapCameraMgr.SetCameraHeightChangeTargetHeight(targetPosition.Y);
        return targetPosition;
    }

    internal static bool HasJustLanded(IMapTouch touch) => touch is { state: MapTouchState.Touch, isMoved: false };

    bool IsPan(IMapTouch touch0, IMapTouch touch1)
    {
        // While one finger rests, a pan that is under way goes on.
        if (touch0.isMoved != touch1.isMoved) return isMoving;

        var way0 = touch0.position - touch0.lastPosition;
        var way1 = touch1.position - touch1.lastPosition;
        bool isAlike = Utils.GetAngleBetween(way0, way1) <= PanAngle;
        isMoving |= isAlike;
        return isAlike;
    }

    /// <summary>Keeps the ground under the fingers.</summary>
    Vector3 OnMove(IMapTouch touch0, IMapTouch touch1)
    {
        var now = GroundAt(touch0.position) + GroundAt(touch1.position);
        var before = GroundAt(touch0.lastPosition) + GroundAt(touch1.lastPosition);
        return targetPosition + (before - now) / 2;
    }

    void InitZooming(float touchDelta)
    {
        firstTwoTouchDist = touchDelta;
        lastTwoTouchDist = touchDelta;
        isTwoTouchZooming = true;
        Reset();
    }

    void OnZoom(IMapTouch touch0, IMapTouch touch1)
    {
        float distance = Vector2.Distance(touch0.position, touch1.position);
        float closer = lastTwoTouchDist - distance;
        if (hasHeightLimit && closer < 0 && targetPosition.Y <= MapCameraMgr.currentMinimumHeight)
        {
            enabled = false;
            return;
        }

        bool isHeld = touch0.state == MapTouchState.Touching || touch1.state == MapTouchState.Touching;
        if (!isHeld || MathF.Abs(closer) <= 1 || lastTwoTouchDist <= 0 || firstTwoTouchDist <= 0) return;

        enabled = true;
        isMoving = false;
        TouchZoomed((touch0.position + touch1.position) / 2, firstTwoTouchDist / lastTwoTouchDist);
        lastTwoTouchDist = distance;
        targetPosition = mCameraPos;
    }

    static Vector3 GroundAt(Vector2 screenPoint) => Utils.FromScreenToWorldPosition(MapCameraMgr.MapCamera!.firstCamera, screenPoint, 0);
}

/// <summary>Zooms a map without perspective with two fingers. What lies between them stays there.</summary>
public sealed class CameraZoom2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    Vector3 targetPosition;
    Vector3 zoomCenterStart;
    float firstTwoTouchDist, lastTwoTouchDist;
    float firstTwoTouchOrthoSize;
    bool isTwoTouchZooming;

    public override void OnCameraSettingChange(MapCameraSetting newSetting) => Reset();

    public override void Update(Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        if (!on || MapTouchManager.touchCount != 2)
        {
            isTwoTouchZooming = false;
            isFinished = true;
            return;
        }

        var touch0 = MapTouchManager.GetTouch(0);
        var touch1 = MapTouchManager.GetTouch(1);
        if (CameraZoomAndPan.HasJustLanded(touch0) || CameraZoomAndPan.HasJustLanded(touch1)) return;

        var middle = (touch0.position + touch1.position) / 2;
        float distance = Vector2.Distance(touch0.position, touch1.position);
        if (!isTwoTouchZooming) InitZooming(distance, middle);
        OnZoom(distance, middle, touch0.state == MapTouchState.Touching || touch1.state == MapTouchState.Touching);
    }

    public override Vector3 GetTargetPosition() => targetPosition;

    void InitZooming(float touchDelta, Vector2 middle)
    {
        firstTwoTouchDist = touchDelta;
        lastTwoTouchDist = touchDelta;
        isTwoTouchZooming = true;
        firstTwoTouchOrthoSize = MapCameraMgr.updatedOrthographicSize;
        zoomCenterStart = GroundAt(middle, firstTwoTouchOrthoSize);
        Reset();
    }

    void OnZoom(float distance, Vector2 middle, bool isHeld)
    {
        if (!isHeld || MathF.Abs(lastTwoTouchDist - distance) <= 1 || lastTwoTouchDist <= 0 || firstTwoTouchDist <= 0)
            return;

        enabled = true;
        float size = firstTwoTouchDist / lastTwoTouchDist * firstTwoTouchOrthoSize;
        MapCameraMgr.updatedOrthographicSize = size;
        targetPosition -= GroundAt(middle, size) - zoomCenterStart;
        lastTwoTouchDist = distance;
    }

    static Vector3 GroundAt(Vector2 screenPoint, float size) =>
        Utils.FromScreenToWorldPosition2D(MapCameraMgr.MapCamera!.firstCamera, screenPoint, size);
}
