using Skeln.Map;

namespace Render;

// Flights to a place, at the camera height for looking at cities. From the parchment, they start with a jump to the land.
static partial class RMap
{
    const float MoveSeconds = .3f, ZoomSeconds = .5f;

    /// <summary>Distance of a selected entity from the centre of the view, in units. Below it, there is room for its window.</summary>
    const float WindowOffset = 15;

    const float HeightAfterJump = 200;

    /// <summary>The target of a jump from the parchment, and the callback for the arrival.</summary>
    static (Vector3 Target, Action? OnReach)? jump;

    static Vector3 lastChosen;

    /// <summary>The position of the selected entity, as long as the map stays there.</summary>
    public static Vector3? Chosen => Vector3.Distance(ViewCenter, ViewCenterFor(lastChosen)) < 2 ? lastChosen : null;

    /// <summary>Flies to the current position of a troop and selects it.</summary>
    public static void FlyToTroop(EntityInfo troop) =>
        FlyTo(troop.CurrentPosition, () => RMapEntityManager.I.GetEntity(troop.ID)?.Select(playAudio: true));

    /// <inheritdoc cref="JumpIntoTargetPosition"/>
    public static void FlyTo(Vector3 place, Action? callback = null, bool forceMoving = false) =>
        JumpIntoTargetPosition(place.X, place.Z, callback, forceMoving);

    /// <summary>Flies to a place at the camera height for looking at cities. From the parchment, this is a jump.</summary>
    public static void JumpIntoTargetPosition(float x, float z, Action? callback, bool forceMoving)
    {
        var target = new Vector3(x, 0, z);
        if (MapCameraMgr.currentCameraHeight >= MIN_PAGER_CAMERA_HEIGHT)
        {
            jump = (target, callback);
            return;
        }

        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        Fly(target, ZoomSeconds, callback, forceMoving);
    }

    /// <summary>Flies to an entity from elsewhere in the game, leaving room for its window.</summary>
    public static void JumpToEntity(float x, float z, Action? then = null)
    {
        lastChosen = new(x, 0, z);
        FlyTo(ViewCenterFor(lastChosen), then, forceMoving: true);
    }

    /// <summary>Cancels a jump from the parchment. Otherwise, it would continue the next time the player opens the map.</summary>
    public static void CancelJump() => jump = null;

    /// <summary>Moves the camera to a selected entity, leaving room for its window below it.</summary>
    public static void LookAt(Vector3 place, Action onReach)
    {
        lastChosen = place;
        Fly(ViewCenterFor(place), ZoomSeconds, onReach, forceMoving: false);
    }

    static Vector3 ViewCenterFor(Vector3 place) => place - new Vector3(0, 0, WindowOffset);

    /// <summary>
    /// Continues a jump. From the parchment, first goes down to a height where a flight can start, once the parchment has faded in.
    /// </summary>
    static void ContinueJump()
    {
        const float shorterZoom = .4f;
        if (jump is not var (target, onReach)) return;

        if (MapCameraMgr.currentCameraHeight > MAX_NORMAL_CAMERA_HEIGHT)
        {
            if (FadingTransitionFinished) MapMgr.LODSwitchCameraToHeight(target, HeightAfterJump);
            return;
        }

        // Forced, because the camera may still be returning to the player's city if the map has just been opened.
        jump = null;
        Fly(target, shorterZoom, onReach, forceMoving: true);
    }

    static void Fly(Vector3 target, float zoomSeconds, Action? onReach, bool forceMoving) => MapCameraMgr.MoveCameraToTarget(
        target.X, target.Z, "city_world", MoveSeconds, zoomSeconds, onReach, forceMoving, clampToBorder: false);
}
