namespace Skeln.Map;

/// <summary>Lets the player drag the map with one finger, or throw it.</summary>
public sealed class CameraDrag : CameraAction
{
    public enum CameraState { Invalid, Dragging, MovingByInertia, SlowMovement, BouncingBack }

    /// <summary>In seconds. Only movements within this time before the finger is lifted count towards a throw.</summary>
    const float FlingWindow = .1f;

    /// <summary>In pixels per second. Slower movements don't count towards a throw.</summary>
    const float MinFlingSpeed = 150;

    readonly float inertiaDuration, slowTime;
    readonly Queue<TouchItem> touches = new(100);

    Rect range;
    CameraState cameraState;
    Vector3 targetPosition;

    // The current or last drag.
    bool canDrag;
    Vector2 lastScreenPos;
    Vector3 touchStartWorldPos;
    Vector3 dragMoveOffset;
    Vector3 dragDir;

    /// <summary>The movement after a throw.</summary>
    CameraGlide glide;

    /// <summary>The movement while the view springs back.</summary>
    LinearCameraPath bounce;

    /// <param name="inertiaDuration">The duration of a throw, in seconds.</param>
    /// <param name="slowTime">How long the view takes to come to rest after that, in seconds.</param>
    public CameraDrag(CameraActionType updateOrder, float inertiaDuration, float slowTime) : base(updateOrder)
    {
        this.inertiaDuration = inertiaDuration;
        this.slowTime = slowTime;
        moveAxis = CameraMoveAxis.Horizontal;
        ownAxis = CameraMoveAxis.Horizontal;
    }

    /// <summary>How far the view can be dragged beyond its range. It springs back when released. 0 for a hard limit.</summary>
    public float bounceAreaRange { get; set; }

    public float bounceDuration { get; set; } = .3f;

    /// <summary>In units per second.</summary>
    public float bounceMinimumSpeed { get; set; } = 50;

    public void TurnOn(bool enable)
    {
        on = enable;
        if (!enable) OnFinish();
    }

    /// <summary>Limits the camera position. An empty rectangle means no limit.</summary>
    public void SetRange(Rect range) => this.range = range;

    public Rect GetRange() => range;

    public override void Update(Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        dragMoveOffset = default;
        bool isLost = MapTouchManager.touchCount == 0 && cameraState == CameraState.Dragging;
        if (isLost || MapTouchManager.touchCount == 2) Stop();
        if (!on || MapTouchManager.touchCount != 1 || cameraState == CameraState.BouncingBack) return;

        var touch = MapTouchManager.GetTouch(0);
        if (touch.scrollDelta != default) return;

        switch (touch.state)
        {
            case MapTouchState.Touch:
                Begin(touch);
                break;
            case MapTouchState.Touching:
                Follow(touch);
                break;
            default:
                if (!BounceBack()) Fling();
                break;
        }
    }

    public override Vector3 GetTargetPosition()
    {
        var position = cameraState switch
        {
            CameraState.Dragging => targetPosition + dragMoveOffset,
            CameraState.MovingByInertia or CameraState.SlowMovement => Glide(),
            CameraState.BouncingBack => Bounce(),
            _ => targetPosition,
        };
        if (range.Width <= 0 || range.Height <= 0) return position;

        var place = Vector2.Clamp(position.XZ, range.Min, range.Max);
        return new(place.X, position.Y, place.Y);
    }

    protected override void OnFinishImpl() => Stop();

    void Stop()
    {
        if (cameraState == CameraState.BouncingBack) MapCameraMgr.EnableCameraZoom(true);
        if (cameraState != CameraState.Invalid) MapCameraMgr.bounceRange = 0;
        cameraState = CameraState.Invalid;
        isFinished = true;
    }

    void Begin(IMapTouch touch)
    {
        cameraState = CameraState.Dragging;
        canDrag = !touch.blockUIDrag;
        lastScreenPos = touch.position;
        touchStartWorldPos = GroundAt(touch.position);
        touches.Clear();
    }

    void Follow(IMapTouch touch)
    {
        // This may be the remaining finger of two, or one that touched the screen while the view sprang back.
        if (cameraState != CameraState.Dragging) Begin(touch);
        if (!canDrag)
        {
            Stop();
            return;
        }

        // The touch's own last position skips small steps, so the ground would drift away from under the finger.
        var from = GroundAt(lastScreenPos);
        var to = GroundAt(touch.position);
        var pixels = Vector2.Abs(touch.position - lastScreenPos);
        lastScreenPos = touch.position;
        dragMoveOffset = from - to;

        if (MathF.Max(pixels.X, pixels.Y) > MinFlingSpeed * Clock.Delta)
        {
            dragDir = (touchStartWorldPos - to).Unit;
            touches.Enqueue(new(Vector3.Distance(from, to), Clock.Time));
        }

        enabled = true;
        MapCameraMgr.bounceRange = bounceAreaRange;
    }

    void Fling()
    {
        while (touches.TryPeek(out var oldest) && oldest.timeStamp < Clock.Time - FlingWindow)
            touches.Dequeue();

        float seconds = touches.TryPeek(out var first) ? Clock.Time - first.timeStamp : 0;
        if (touches.Count < 2 || seconds <= 0)
        {
            Stop();
            return;
        }

        float distance = 0;
        foreach (var item in touches) distance += item.movedDistance;

        float speed = distance / seconds;
        glide = new(dragDir, speed, endSpeed: speed / 100, inertiaDuration, Utils.EaseOutExpo);
        cameraState = CameraState.MovingByInertia;
    }

    /// <summary>Loses most of its speed first, then slowly comes to rest.</summary>
    Vector3 Glide()
    {
        var position = targetPosition + glide.Step();
        if (!glide.IsOver) return position;

        if (cameraState == CameraState.MovingByInertia)
        {
            glide = new(dragDir, glide.EndSpeed, endSpeed: 0, slowTime, Utils.EaseOutQuad);
            cameraState = CameraState.SlowMovement;
        }
        else
        {
            Stop();
        }

        return position;
    }

    /// <summary>Starts springing back. Returns false if the view is within its range.</summary>
    bool BounceBack()
    {
        MapCameraMgr.bounceRange = 0;
        var end = MapCameraMgr.ClampPosition(targetPosition, MapCameraMgr.clampBorder);
        float distance = Vector3.Distance(targetPosition, end);
        if (distance < .01f) return false;

        MapCameraMgr.bounceRange = distance + 1;
        MapCameraMgr.EnableCameraZoom(false);
        bounce = new(targetPosition, end, MathF.Max(bounceMinimumSpeed, distance / bounceDuration));
        cameraState = CameraState.BouncingBack;
        enabled = true;
        return true;
    }

    Vector3 Bounce()
    {
        var position = bounce.Advance();
        if (bounce.IsOver) Stop();
        return position;
    }

    static Vector3 GroundAt(Vector2 screenPoint) => Utils.FromScreenToWorldPosition(MapCameraMgr.MapCamera!.firstCamera, screenPoint, 0);

    /// <summary>One frame of a quick drag.</summary>
    readonly record struct TouchItem(float movedDistance, float timeStamp);
}
