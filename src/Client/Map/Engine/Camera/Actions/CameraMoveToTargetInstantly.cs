namespace Skeln.Map;

/// <summary>Jumps to the target.</summary>
public sealed class CameraMoveToTargetInstantly(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 endPos;
    Action? onTargetReached;

    /// <summary>Does nothing while an earlier request is waiting for the next update.</summary>
    public void MoveTo(Vector3 targetPos, Action? onCameraReachTarget)
    {
        if (enabled) return;

        endPos = targetPos;
        onTargetReached = onCameraReachTarget;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        isFinished = true;
        return endPos;
    }

    protected override void OnFinishImpl() => onTargetReached?.Invoke();
}
