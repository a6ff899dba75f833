namespace Skeln.Map;

/// <summary>
/// The progress of a move that goes to its target and then zooms. It starts in the update after the request, and its own border setting
/// applies until it ends or is requested again.
/// </summary>
sealed class CameraMoveProgress
{
    CameraPath path;
    float elapsed;
    bool savedClampBorder;

    public CameraMoveToTarget.State State { get; private set; }

    /// <summary>Enables the move. Returns false if it is already in progress and the request isn't forced.</summary>
    public bool Request(CameraAction move, bool forceMoving)
    {
        CameraMoves.RestoreGestures();
        RestoreBorder();
        if (move.enabled && !forceMoving) return false;

        State = CameraMoveToTarget.State.PrepareMoving;
        MapCameraMgr.isMovingToTarget = true;
        move.enabled = true;
        return true;
    }

    public void StartMoving(CameraPath path, bool clampBorder)
    {
        this.path = path;
        elapsed = 0;
        savedClampBorder = MapCameraMgr.clampBorder;
        MapCameraMgr.clampBorder = clampBorder;
        State = CameraMoveToTarget.State.Moving;
    }

    /// <summary>Called once per frame while the move is in progress.</summary>
    public void AdvanceTime() => elapsed += Clock.Delta;

    /// <summary>Moves one step towards the target. Returns true if it was the last one.</summary>
    public bool Advance(out Vector3 position)
    {
        position = path.Advance();
        return path.IsOver;
    }

    public void BeginZoom()
    {
        elapsed = 0;
        State = CameraMoveToTarget.State.Zooming;
    }

    /// <summary>Returns the remaining part of a duration, counted from the start of the move or, once it zooms, of the zoom.</summary>
    public float GetRemaining(float duration) => MathF.Max(0, duration - elapsed);

    public void End()
    {
        RestoreBorder();
        State = CameraMoveToTarget.State.Idle;
        MapCameraMgr.isMovingToTarget = false;
    }

    void RestoreBorder()
    {
        if (State is CameraMoveToTarget.State.Moving or CameraMoveToTarget.State.Zooming) MapCameraMgr.clampBorder = savedClampBorder;
    }
}
