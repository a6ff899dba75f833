namespace Skeln.Map;

/// <summary>
/// The course of a move that goes to its place and then zooms. It begins in the update after its request, and until it ends its own border
/// counts.
/// </summary>
sealed class CameraMoveCourse
{
    CameraWay way;
    float elapsed;
    bool usualClampBorder;

    public CameraMoveToTarget.State State { get; private set; }

    /// <summary>Enables the move, unless it is under way already. Then only a forced request counts.</summary>
    public bool Request(CameraAction move, bool forceMoving)
    {
        CameraMoves.TakeOver();
        GiveBorderBack();
        if (move.enabled && !forceMoving) return false;

        State = CameraMoveToTarget.State.PrepareMoving;
        MapCameraMgr.isMovingToTarget = true;
        move.enabled = true;
        return true;
    }

    public void SetOff(CameraWay way, bool clampBorder)
    {
        this.way = way;
        elapsed = 0;
        usualClampBorder = MapCameraMgr.clampBorder;
        MapCameraMgr.clampBorder = clampBorder;
        State = CameraMoveToTarget.State.Moving;
    }

    /// <summary>Called once a frame while it is under way.</summary>
    public void CountTime() => elapsed += Clock.Delta;

    /// <summary>Takes a step to the place; true if it was the last one.</summary>
    public bool Advance(out Vector3 position)
    {
        position = way.Advance();
        return way.IsOver;
    }

    public void BeginZoom()
    {
        elapsed = 0;
        State = CameraMoveToTarget.State.Zooming;
    }

    /// <summary>What is left of a duration since it set off, or since the zoom began.</summary>
    public float LeftOf(float duration) => MathF.Max(0, duration - elapsed);

    public void End()
    {
        GiveBorderBack();
        State = CameraMoveToTarget.State.Idle;
        MapCameraMgr.isMovingToTarget = false;
    }

    void GiveBorderBack()
    {
        if (State is CameraMoveToTarget.State.Moving or CameraMoveToTarget.State.Zooming) MapCameraMgr.clampBorder = usualClampBorder;
    }
}
