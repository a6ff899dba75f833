namespace Skeln.Map;

/// <summary>Lets one finger drag the map, and throw it. Where the map was dragged too far it springs back.</summary>
public sealed class CameraDrag : CameraAction
{
    public enum CameraState { Invalid, Dragging, MovingByInertia, SlowMovement, BouncingBack }

    /// <summary>Only what the finger did in this time before it lifted counts for the throw. In seconds.</summary>
    const float ThrowWindow = .1f;

    /// <summary>A slower finger doesn't throw. In pixels a second.</summary>
    const float ThrowSpeed = 150;

    readonly float inertiaDuration, slowTime;
    readonly Queue<TouchItem> touches = new(100);

    Rect range;
    CameraState cameraState;
    Vector3 targetPosition;

    // While a finger drags.
    bool canDrag;
    Vector2 lastScreenPos;
    Vector3 touchStartWorldPos;
    Vector3 dragMoveOffset;
    Vector3 dragDir;

    /// <summary>After a throw.</summary>
    CameraGlide glide;

    /// <summary>While it springs back.</summary>
    CameraEvenWay bounce;

    /// <param name="inertiaDuration">How long a throw lasts, in seconds.</param>
    /// <param name="slowTime">How long it takes to come to rest after that, in seconds.</param>
    public CameraDrag(CameraActionType updateOrder, float inertiaDuration, float slowTime) : base(updateOrder)
    {
        this.inertiaDuration = inertiaDuration;
        this.slowTime = slowTime;
        moveAxis = CameraMoveAxis.Horizontal;
        ownAxis = CameraMoveAxis.Horizontal;
    }

    /// <summary>How far beyond its range the view may be dragged before it springs back; 0 for a firm border.</summary>
    public float bounceAreaRange { get; set; }

    public float bounceDuration { get; set; } = .3f;

    /// <summary>In units a second.</summary>
    public float bounceMinimumSpeed { get; set; } = 50;

    public void TurnOn(bool enable)
    {
        on = enable;
        if (!enable) OnFinish();
    }

    /// <summary>Limits the camera's positions; an empty rectangle lets it go anywhere.</summary>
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
                if (!BounceBack()) Throw();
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
        // This may be the finger that is left of two, or one that came down while the view sprang back.
        if (cameraState != CameraState.Dragging) Begin(touch);
        if (!canDrag)
        {
            Stop();
            return;
        }

        // The touch's own last position skips small steps, and the ground would slip away from under the finger.
        var from = GroundAt(lastScreenPos);
        var to = GroundAt(touch.position);
        var pixels = Vector2.Abs(touch.position - lastScreenPos);
        lastScreenPos = touch.position;
        dragMoveOffset = from - to;

        if (MathF.Max(pixels.X, pixels.Y) > ThrowSpeed * Clock.Delta)
        {
            dragDir = (touchStartWorldPos - to).Unit;
            touches.Enqueue(new(Vector3.Distance(from, to), Clock.Time));
        }

        enabled = true;
        MapCameraMgr.bounceRange = bounceAreaRange;
    }

    void Throw()
    {
        while (touches.TryPeek(out var oldest) && oldest.timeStamp < Clock.Time - ThrowWindow)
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

    /// <summary>Loses most of its speed, then comes slowly to rest.</summary>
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

    /// <summary>Begins to spring back; false if the view lies within its range.</summary>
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
