using Skeln.Map;

namespace Logic;

/// <summary>Flies to a place that a window asks for, if there is such a place.</summary>
public static class LViewportJump
{
    /// <summary>Whether the map has such a place; none while no map is loaded.</summary>
    public static bool IsPosVaild(Vector3 position)
    {
        var size = MapMgr.GetMapSize();
        return position.X >= 0 && position.Z >= 0 && position.X <= size.X && position.Z <= size.Y;
    }

    /// <param name="position">A place on the ground is looked at; to one above the ground the camera itself flies.</param>
    /// <param name="cb">Hears whether there is such a place: when the camera is there, or at once.</param>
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
            MapCameraMgr.MoveCameraToTarget(position, slow, quick, Arrive, forceMoving: false, clampToBorder: false);
        }
        else
        {
            MapCameraMgr.MoveCameraToTarget(
                position.X, position.Z, "city_world", quick, quick, Arrive, forceMoving: false, clampToBorder: false);
        }

        void Arrive() => cb?.Invoke(true);
    }

    /// <summary>Flies to a place that is given in the server's coordinates.</summary>
    public static void JumpWithMillimeter(Coord cityPos) => JumpWithMeter(cityPos.WorldPosition, null);
}
