namespace Skeln.Map;

/// <summary>One finger moves the map, may throw it, and lets it spring back where it was dragged too far.</summary>
public sealed class CameraDrag : CameraAction
{
    public enum CameraState { Invalid, Dragging, MovingByInertia, SlowMovement, BouncingBack }

    /// <summary>Only what the finger did in this time before it lifted counts for the throw. In seconds.</summary>
    const float ThrowWindow = .1f;

    /// <summary>A slower finger doesn't throw. In pixels a frame.</summary>
    const float ThrowPixels = 5;

    /// <summary>Unless told otherwise the view may be dragged beyond its range by this share of the camera's height.</summary>
    const float BounceShare = .2f;

    readonly float mInertiaDuration, mSlowTime;
    readonly Queue<TouchItem> mTouchies = new(100);

    CameraState mCameraState;
    Vector3 mTargetPosition, mTouchStartWorldPos, mDragMoveOffset, mDragDir;
    Vector2 mLastScreenPos;
    bool mCanDrag;
    Rect mRange;

    Vector3 mInertiaVelocity;
    float mInertiaSpeed, mInertiaElapsedTime;

    Vector3 mBounceStartPos, mBounceEndPos;
    float mBounceSpeed;

    /// <param name="inertiaDuration">Of the throw, in seconds.</param>
    /// <param name="slowTime">Then it comes to rest in this time.</param>
    public CameraDrag(CameraActionType updateOrder, float inertiaDuration, float slowTime) : base(updateOrder)
    {
        (mInertiaDuration, mSlowTime) = (inertiaDuration, slowTime);
        moveAxis = ownAxis = CameraMoveAxis.Horizontal;
    }

    /// <summary>How far beyond its range the view may be dragged. Null goes with the camera's height.</summary>
    public float? bounceAreaRange { get; set; }

    public float bounceDuration { get; set; } = .3f;

    /// <summary>In units a second.</summary>
    public float bounceMinimumSpeed { get; set; } = 50;

    float SlowSpeed => mInertiaSpeed / 100;

    public void TurnOn(bool enable)
    {
        on = enable;
        if (!enable) OnFinish();
    }

    /// <summary>Of camera positions; an empty rectangle is none.</summary>
    public void SetRange(Rect range) => mRange = range;

    public Rect GetRange() => mRange;

    public override void Update(Vector3 currentCameraPos)
    {
        mTargetPosition = currentCameraPos;
        mDragMoveOffset = default;
        bool isLost = MapTouchManager.touchCount == 0 && mCameraState == CameraState.Dragging;
        if (isLost || MapTouchManager.touchCount == 2) Stop();
        if (!on || MapTouchManager.touchCount != 1 || mCameraState == CameraState.BouncingBack) return;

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
        var position = mCameraState switch
        {
            CameraState.Dragging => mTargetPosition + mDragMoveOffset,
            CameraState.MovingByInertia => MoveByInertia(),
            CameraState.SlowMovement => MoveSlowly(),
            CameraState.BouncingBack => Bounce(),
            _ => mTargetPosition,
        };
        if (mRange.Width <= 0 || mRange.Height <= 0) return position;

        var place = Vector2.Clamp(position.XZ, mRange.Min, mRange.Max);
        return new(place.X, position.Y, place.Y);
    }

    protected override void OnFinishImpl() => Stop();

    void Stop()
    {
        if (mCameraState == CameraState.BouncingBack) MapCameraMgr.EnableCameraZoom(true);
        if (mCameraState != CameraState.Invalid) MapCameraMgr.bounceRange = 0;
        mCameraState = CameraState.Invalid;
        isFinished = true;
    }

    void Begin(IMapTouch touch)
    {
        mCameraState = CameraState.Dragging;
        mCanDrag = !touch.blockUIDrag;
        mLastScreenPos = touch.position;
        mTouchStartWorldPos = GroundAt(touch.position);
        mTouchies.Clear();
    }

    void Follow(IMapTouch touch)
    {
        // The finger that is left of two, or one that came down while the view sprang back.
        if (mCameraState != CameraState.Dragging) Begin(touch);
        if (!mCanDrag)
        {
            Stop();
            return;
        }

        // From the place of the last frame, not from the touch's last step: that leaves out small ones, and the ground would slip away.
        var (from, to) = (GroundAt(mLastScreenPos), GroundAt(touch.position));
        var pixels = Vector2.Abs(touch.position - mLastScreenPos);
        mLastScreenPos = touch.position;
        mDragMoveOffset = from - to;
        if (MathF.Max(pixels.X, pixels.Y) > ThrowPixels)
        {
            mDragDir = (mTouchStartWorldPos - to).Unit;
            mTouchies.Enqueue(new(Vector3.Distance(from, to), Clock.Time));
        }

        enabled = true;
        MapCameraMgr.bounceRange = bounceAreaRange ?? mTargetPosition.Y * BounceShare;
    }

    void Throw()
    {
        while (mTouchies.TryPeek(out var oldest) && oldest.timeStamp < Clock.Time - ThrowWindow) mTouchies.Dequeue();

        float seconds = mTouchies.TryPeek(out var first) ? Clock.Time - first.timeStamp : 0;
        if (mTouchies.Count < 2 || seconds <= 0)
        {
            Stop();
            return;
        }

        float distance = 0;
        foreach (var item in mTouchies) distance += item.movedDistance;

        mInertiaSpeed = distance / seconds;
        mInertiaVelocity = mDragDir;
        mInertiaElapsedTime = 0;
        mCameraState = CameraState.MovingByInertia;
    }

    Vector3 MoveByInertia()
    {
        float share = Elapse(mInertiaDuration);
        if (share == 1) (mCameraState, mInertiaElapsedTime) = (CameraState.SlowMovement, 0);
        return Glide(Utils.EaseOutExpo(mInertiaSpeed, SlowSpeed, share));
    }

    Vector3 MoveSlowly()
    {
        float share = Elapse(mSlowTime);
        var position = Glide(Utils.EaseOutQuad(SlowSpeed, 0, share));
        if (share == 1) Stop();
        return position;
    }

    float Elapse(float duration)
    {
        mInertiaElapsedTime += Clock.Delta;
        return duration > 0 ? MathF.Min(mInertiaElapsedTime / duration, 1) : 1;
    }

    Vector3 Glide(float speed) => mTargetPosition + mInertiaVelocity * (speed * Clock.Delta);

    /// <summary>False when the view lies within its range.</summary>
    bool BounceBack()
    {
        MapCameraMgr.bounceRange = 0;
        var end = MapCameraMgr.ClampPosition(mTargetPosition, MapCameraMgr.clampBorder);
        float distance = Vector3.Distance(mTargetPosition, end);
        if (distance < .01f) return false;

        MapCameraMgr.bounceRange = distance + 1;
        MapCameraMgr.EnableCameraZoom(false);
        (mBounceStartPos, mBounceEndPos) = (mTargetPosition, end);
        mBounceSpeed = MathF.Max(bounceMinimumSpeed, distance / bounceDuration);
        mCameraState = CameraState.BouncingBack;
        enabled = true;
        return true;
    }

    Vector3 Bounce()
    {
        mBounceStartPos = Utils.MoveTowards(mBounceStartPos, mBounceEndPos, mBounceSpeed * Clock.Delta);
        if (mBounceStartPos == mBounceEndPos) Stop();
        return mBounceStartPos;
    }

    static Vector3 GroundAt(Vector2 screenPoint) => Utils.FromScreenToWorldPosition(MapCameraMgr.MapCamera!.firstCamera, screenPoint, 0);

    /// <summary>One frame of a quick drag.</summary>
    readonly record struct TouchItem(float movedDistance, float timeStamp);
}
