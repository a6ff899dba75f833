namespace Skeln.Map;

/// <summary>Catches up with a moving point, then stays with it, until the player takes the camera.</summary>
public sealed class CameraFollowTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 currentPos;

    /// <summary>Where the camera must be to have the point in the middle.</summary>
    Vector3 endPos;

    float lookAtHeight;

    /// <summary>In units a second.</summary>
    float catchSpeed;

    /// <summary>The camera has caught up.</summary>
    bool isFollowing;

    /// <param name="catchDuration">In seconds; 0 jumps there.</param>
    /// <param name="lookAtHeight">The camera's height over the point.</param>
    public void StartFollow(Vector3 target, float catchDuration, float lookAtHeight)
    {
        this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
        float distance = Vector3.Distance(endPos, MapCameraMgr.updatedCameraPosition);
        catchSpeed = catchDuration > 0 ? distance / catchDuration : 0;
        isFollowing = catchSpeed == 0;
        enabled = true;
    }

    /// <param name="lookAtHeight">0 keeps the present one.</param>
    public void UpdateTarget(Vector3 target, float lookAtHeight)
    {
        if (!enabled) return;

        if (lookAtHeight != 0) this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
    }

    /// <summary>Stops without calling back.</summary>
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
