namespace Skeln.Map;

/// <summary>Moves the map while arrow keys are held down, and by most of a screen for Page Up and Page Down.</summary>
public sealed class CameraKeys : CameraAction
{
    /// <summary>Speed for the arrow keys, in camera heights per second, because the camera sees more from higher up.</summary>
    const float Speed = 1.1f;

    /// <summary>The distance for one page, in camera heights.</summary>
    const float Page = .8f;

    /// <summary>The higher this rate, the sooner the movement by a page is finished.</summary>
    const float PageRate = 10;

    Vector3 target;

    /// <summary>The remaining distance of the movement by pages, in camera heights.</summary>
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

        // Following a target would pull the camera back every frame.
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
