namespace Skeln.Map;

/// <summary>Helpers for the moves to a target.</summary>
static class CameraMoves
{
    /// <summary>Whether the move has to change the height and has time for it.</summary>
    public static bool NeedZoomCamera(Vector3 startPos, Vector3 targetPos, float zoomDuration) =>
        zoomDuration != 0 && !Utils.Approximately(startPos.Y, targetPos.Y);

    /// <summary>Tolerates rounding errors that the last zoom may have left.</summary>
    public static bool HasArrived(Vector3 position, Vector3 target) => Vector3.Distance(position, target) < .01f;

    /// <summary>Returns the camera position at this height that keeps the same place in the centre of the view.</summary>
    public static Vector3 AtHeight(Vector3 position, float height)
    {
        var cameras = MapCameraMgr.MapCamera!;
        return cameras.PositionFor(cameras.ViewCenter(position), height);
    }

    /// <summary>Enables the player's gestures if a move is in progress. A jump between land and parchment may have disabled them.</summary>
    public static void RestoreGestures()
    {
        if (MapCameraMgr.isMovingToTarget) MapCameraMgr.EnableGestures(true);
    }
}
