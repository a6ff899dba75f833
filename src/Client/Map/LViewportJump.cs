using Skeln.Map;

namespace Logic;

/// <summary>Moves the camera to positions on the map.</summary>
public static class LViewportJump
{
    public static bool IsPosVaild(Vector3 position)
    {
        var size = MapMgr.GetMapSize();
        return position.X >= 0 && position.Z >= 0 && position.X <= size.X && position.Z <= size.Y;
    }

    /// <param name="position">The position to look at if its height is 0; otherwise the position for the camera itself.</param>
    /// <param name="cb">
    /// Called when the move has ended, or immediately with false if the position isn't on the map. Not called if another such move is
    /// in progress.
    /// </param>
    public static void JumpWithMeter(Vector3 position, Action<bool>? cb)
    {
        if (!IsPosVaild(position))
        {
            cb?.Invoke(false);
            return;
        }

        const float slow = .5f, quick = .3f;
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        if (position.Y != 0)
        {
            MapCameraMgr.MoveCameraToTarget(position, slow, quick, OnArrived, forceMoving: false, clampToBorder: false);
        }
        else
        {
            MapCameraMgr.MoveCameraToTarget(
                position.X, position.Z, "city_world", quick, quick, OnArrived, forceMoving: false, clampToBorder: false);
        }

        void OnArrived() => cb?.Invoke(true);
    }

    /// <summary>Flies to a place that is given in the server's coordinates.</summary>
    public static void JumpWithMillimeter(Coord cityPos) => JumpWithMeter(cityPos.WorldPosition, null);
}
