namespace Skeln.Map;

/// <summary>The arrow keys move the map for as long as they are down, Page up and Page down by what is seen at once.</summary>
public sealed class CameraKeys : CameraAction
{
    /// <summary>In heights of the camera: it sees more from higher up.</summary>
    const float Speed = 1.1f, Page = .8f;

    /// <summary>A page glides past at this rate.</summary>
    const float PageRate = 10;

    Vector3 target;

    /// <summary>What is left of the pages.</summary>
    float waiting;

    public CameraKeys(CameraActionType updateOrder) : base(updateOrder)
    {
        moveAxis = ownAxis = CameraMoveAxis.Horizontal;
        ignoreAxis = true;
    }

    public override void Update(Vector3 currentCameraPos)
    {
        var arrows = MapTouchManager.arrows;
        waiting += MapTouchManager.pages * Page;
        isFinished = arrows == default && waiting == 0;
        if (isFinished) return;

        // A followed line-up would draw the camera back in each frame.
        MapCameraMgr.StopAction(CameraActionType.FollowTarget);

        float gone = Math.Abs(waiting) < .005f ? waiting : waiting * (1 - MathF.Exp(-PageRate * Clock.RealDelta));
        waiting -= gone;
        var step = arrows.Unit * (Speed * Clock.RealDelta) + new Vector2(0, gone);
        target = currentCameraPos + step.OnGround * currentCameraPos.Y;
    }

    public override Vector3 GetTargetPosition() => target;

    protected override void OnFinishImpl() => waiting = 0;
}
