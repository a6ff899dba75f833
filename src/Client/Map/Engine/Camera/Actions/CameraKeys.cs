namespace Skeln.Map;

/// <summary>Moves the map while arrow keys are down, and by most of a screen at Page up and Page down.</summary>
public sealed class CameraKeys : CameraAction
{
    /// <summary>The arrows' speed, in heights of the camera a second: it sees more from higher up.</summary>
    const float Speed = 1.1f;

    /// <summary>The length of a page, in heights of the camera.</summary>
    const float Page = .8f;

    /// <summary>The larger, the sooner a page has glided past.</summary>
    const float PageRate = 10;

    Vector3 target;

    /// <summary>What is left to glide, in heights of the camera.</summary>
    float remaining;

    public CameraKeys(CameraActionType updateOrder) : base(updateOrder)
    {
        moveAxis = CameraMoveAxis.Horizontal;
        ownAxis = CameraMoveAxis.Horizontal;
        ignoreAxis = true;
    }

    public override void Update(Vector3 currentCameraPos)
    {
        var arrows = MapTouchManager.arrows;
        remaining += MapTouchManager.pages * Page;
        isFinished = arrows == default && remaining == 0;
        if (isFinished) return;

        // A followed line-up would draw the camera back in each frame.
        MapCameraMgr.StopAction(CameraActionType.FollowTarget);

        bool isNearlyThere = Math.Abs(remaining) < .005f;
        float glide = isNearlyThere ? remaining : remaining * (1 - MathF.Exp(-PageRate * Clock.RealDelta));
        remaining -= glide;

        var step = arrows.Unit * (Speed * Clock.RealDelta) + new Vector2(0, glide);
        target = currentCameraPos + step.OnGround * currentCameraPos.Y;
    }

    public override Vector3 GetTargetPosition() => target;

    protected override void OnFinishImpl() => remaining = 0;
}
