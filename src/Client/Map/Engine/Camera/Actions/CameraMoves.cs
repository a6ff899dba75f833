namespace Skeln.Map;

/// <summary>What the moves to a target ask of their way, and how they take over from each other.</summary>
static class CameraMoves
{
    /// <summary>Whether the move has time to zoom, and another height to go to.</summary>
    public static bool NeedZoomCamera(Vector3 startPos, Vector3 targetPos, float zoomDuration) =>
        zoomDuration != 0 && !Utils.Approximately(startPos.Y, targetPos.Y);

    /// <summary>Tolerates what the rounding of the last zoom may have left between the two.</summary>
    public static bool IsThere(Vector3 position, Vector3 target) => Vector3.Distance(position, target) < .01f;

    /// <summary>The point at that height from which the camera sees the same place in the middle.</summary>
    public static Vector3 AtHeight(Vector3 position, float height)
    {
        var cameras = MapCameraMgr.MapCamera!;
        return cameras.PositionFor(cameras.ViewCenter(position), height);
    }

    /// <summary>Lets the player's gestures count again, which an earlier move may have switched off.</summary>
    public static void TakeOver()
    {
        if (MapCameraMgr.isMovingToTarget) MapCameraMgr.EnableGestures(true);
    }
}
