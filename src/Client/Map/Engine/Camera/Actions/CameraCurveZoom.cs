namespace Skeln.Map;

/// <summary>Moves the camera to another height while tilting it.</summary>
public sealed class CameraCurveZoom(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 startPos, endPos;
    float time, duration;
    Curve angleCurve = new();
    Action? onReachTarget;

    /// <summary>Does nothing while this action is already running.</summary>
    /// <param name="targetAngle">The angle at which the camera looks down at the end, in degrees.</param>
    public void StartZooming(float zDistance, float targetHeight, float targetAngle, float duration, Action? onReachTarget)
    {
        if (enabled) return;

        startPos = MapCameraMgr.updatedCameraPosition;
        endPos = new(startPos.X, targetHeight, startPos.Z + zDistance);
        time = 0;
        this.duration = duration;
        this.onReachTarget = onReachTarget;
        angleCurve = new(new CurveKey(0, MapCameraMgr.MapCameraRoot!.Transform.Euler.X), new CurveKey(duration, targetAngle));
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        time = MathF.Min(time + Clock.Delta, duration);
        MapCameraMgr.MapCameraRoot!.Transform.Euler = new(angleCurve.At(time), 0, 0);
        if (time < duration) return Vector3.Lerp(startPos, endPos, time / duration);

        isFinished = true;
        return endPos;
    }

    protected override void OnFinishImpl() => onReachTarget?.Invoke();
}
