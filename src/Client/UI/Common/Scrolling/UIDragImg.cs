namespace UI;

/// <summary>
/// A large picture in a mask. A drag pans it, after which it slows down gradually. A pinch or the mouse wheel zooms between half and full
/// size. The game doesn't use it.
/// </summary>
public sealed class UIDragImg : Component, IDragHandler, IScrollHandler
{
    const float MinScale = .5f;
    const float ZoomPerNotch = .1f;
    const float ZoomPerPixel = .002f;

    /// <summary>Fraction of the speed that is left one second after a drag.</summary>
    const float SpeedRetention = .01f;

    /// <summary>Part of the picture that must keep covering the mask or, if it is smaller, stay inside. Defaults to all of it.</summary>
    public RectTransform? limit;

    /// <summary>The visible frame. Defaults to the parent.</summary>
    public RectTransform? mask;

    /// <summary>The node that is scaled when zooming. Defaults to the picture.</summary>
    public Transform? scaleTrans;

    public bool enableZoom = true;

    /// <summary>Whether the player can move and zoom the picture.</summary>
    public bool isOperation = true;
    public float scaleValue = 1;

    /// <summary>Scale of the picture in the template.</summary>
    float normalScaleValue;

    /// <summary>Position of the picture in the template.</summary>
    Vector3 normalPops;

    /// <summary>Distance between two fingers in the last frame; 0 if there weren't two.</summary>
    float pinchDistance;

    /// <summary>Offset from the finger to the picture's pivot during a drag.</summary>
    Vector3 offset;

    /// <summary>Speed of the picture after a drag, in world units per second.</summary>
    Vector3 dampSpeed;

    /// <summary>The last touched point, in the local space of the node that is scaled.</summary>
    Vector3 lastTouchPoint;

    bool dragging;

    RectTransform Window => mask.Alive ?? SceneObject.Parent!.RectTransform;
    Transform Zoomed => scaleTrans.Alive ?? Transform;

    public void ResetData()
    {
        dampSpeed = Vector3.Zero;
        Transform.LocalPosition = normalPops;
        Scale(normalScaleValue);
    }

    /// <summary>Zooms to full size, centred on the last touched point. If the picture is almost at full size, only calls back.</summary>
    public void LookAtTalent(Action? callBack)
    {
        if (scaleValue < .9f)
        {
            Scale(1);
            var middle = RectTransformHelper.WorldRect(Window).Center.AsVector3();
            var touched = Zoomed.ToWorld(lastTouchPoint).XY.AsVector3();
            MoveTo(Transform.Position + middle - touched);
        }

        callBack?.Invoke();
    }

    public void OnBeginDrag(PointerData data)
    {
        dragging = isOperation && RectTransformHelper.WorldRect(Window).Contains(WorldPoint(data.PressPosition, data).XY);
        offset = Transform.Position - WorldPoint(data.Position, data);
        dampSpeed = Vector3.Zero;
    }

    public void OnDrag(PointerData data)
    {
        if (!dragging || Input.Touches.Length > 1) return;

        var before = Transform.Position;
        MoveTo(WorldPoint(data.Position, data) + offset);
        if (Clock.RealDelta > 0) dampSpeed = (Transform.Position - before) / Clock.RealDelta;
    }

    public void OnEndDrag(PointerData data) => dragging = false;

    public void OnScroll(PointerData data) => Zoom(data.Scroll.Y * ZoomPerNotch);

    protected override void OnCreate()
    {
        normalScaleValue = scaleValue;
        normalPops = Transform.LocalPosition;
    }

    protected override void OnEnable() => ResetData();

    protected override void OnUpdate()
    {
        if (!isOperation) return;

        FollowPinch();
        if (Input.PointerHeld) StoreTouchPoint();
        ApplyInertia();
    }

    void FollowPinch()
    {
        float distance = Input.Touches is [var one, var other, ..] ? Vector2.Distance(one.Position, other.Position) : 0;
        if (distance > 0 && pinchDistance > 0) Zoom((distance - pinchDistance) * ZoomPerPixel);
        pinchDistance = distance;
    }

    void StoreTouchPoint()
    {
        var camera = SceneObject.FindAbove<Canvas>()?.EventCamera;
        if (Zoomed.RectTransform.ScreenToLocal(Input.Pointer, camera, out var point)) lastTouchPoint = point.AsVector3();
    }

    void ApplyInertia()
    {
        // If the finger rests before it is lifted, the picture must not keep moving.
        if (dragging) dampSpeed *= .5f;
        if (dragging || dampSpeed == Vector3.Zero) return;

        dampSpeed *= MathF.Pow(SpeedRetention, Clock.RealDelta);
        if (dampSpeed.Length() < 10 * Transform.WorldScale.X) dampSpeed = Vector3.Zero;
        MoveTo(Transform.Position + dampSpeed * Clock.RealDelta);
    }

    void Zoom(float change)
    {
        if (!isOperation || !enableZoom) return;

        dampSpeed = Vector3.Zero;
        Scale(Math.Clamp(scaleValue + change, MinScale, 1));
        MoveTo(Transform.Position);
    }

    void Scale(float scale)
    {
        scaleValue = scale;
        Zoomed.LocalScale = new(scale, scale, 1);
    }

    void MoveTo(Vector3 position)
    {
        Transform.Position = position;
        var area = RectTransformHelper.WorldRect(limit.Alive ?? RectTransform);
        var window = RectTransformHelper.WorldRect(Window);

        // An area larger than the frame must keep covering it; a smaller one must stay inside.
        Vector2 toMin = window.Min - area.Min, toMax = window.Max - area.Max;
        Transform.Position += Vector2.Clamp(Vector2.Zero, Vector2.Min(toMin, toMax), Vector2.Max(toMin, toMax)).AsVector3();
    }

    Vector3 WorldPoint(Vector2 screenPoint, PointerData data)
    {
        RectTransform.ScreenToLocal(screenPoint, data.Camera, out var local);
        return Transform.ToWorld(local.AsVector3());
    }
}
