namespace Skeln.Map;

/// <summary>Catches up with a moving point and then stays with it.</summary>
public sealed class CameraFollowTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 currentPos;

    /// <summary>The camera position that puts the point in the centre of the view.</summary>
    Vector3 endPos;

    float lookAtHeight;

    /// <summary>In units per second.</summary>
    float catchSpeed;

    /// <summary>Whether the camera has caught up.</summary>
    bool isFollowing;

    /// <param name="catchDuration">In seconds; 0 to jump there at once.</param>
    /// <param name="lookAtHeight">The height of the camera above the point.</param>
    public void StartFollow(Vector3 target, float catchDuration, float lookAtHeight)
    {
        this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
        float distance = Vector3.Distance(endPos, MapCameraMgr.updatedCameraPosition);
        catchSpeed = catchDuration > 0 ? distance / catchDuration : 0;
        isFollowing = catchSpeed == 0;
        enabled = true;
    }

    /// <param name="lookAtHeight">0 to keep the current height.</param>
    public void UpdateTarget(Vector3 target, float lookAtHeight)
    {
        if (!enabled) return;

        if (lookAtHeight != 0) this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
    }

    /// <summary>Stops following without any callback.</summary>
    public void Cancel()
    {
        isFollowing = false;
        enabled = false;
    }

    public override void Update(Vector3 currentCameraPos) => currentPos = currentCameraPos;

    public override Vector3 GetTargetPosition()
    {
        if (isFollowing) return endPos;

        var position = Utils.MoveTowards(currentPos, endPos, catchSpeed * Clock.Delta);
        isFollowing = position == endPos;
        return position;
    }

    protected override void OnFinishImpl() => Cancel();

    Vector3 PositionFor(Vector3 target) => MapCameraMgr.MapCamera!.PositionFor(target, lookAtHeight);
}
