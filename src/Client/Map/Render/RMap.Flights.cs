using Skeln.Map;

namespace Render;

// Flights to a place, down to the height at which cities are looked at. From the parchment it is a jump, which first leads to the land.
static partial class RMap
{
    const float MoveSeconds = .3f, ZoomSeconds = .5f;

    /// <summary>How far above the middle of the picture a chosen thing stands, so that its window has room.</summary>
    const float RoomForWindow = 15;

    const float HeightAfterJump = 200;

    /// <summary>Where a jump from the parchment leads, and what is done there.</summary>
    static (Vector3 Target, Action? OnReach)? jump;

    static Vector3 lastChosen;

    /// <summary>The place of the thing that the player has chosen, as long as the map rests there.</summary>
    public static Vector3? Chosen => Vector3.Distance(ViewCenter, BelowThing(lastChosen)) < 2 ? lastChosen : null;

    /// <summary>Flies to where a troop is now, and opens its orders.</summary>
    public static void FlyToTroop(EntityInfo troop) =>
        FlyTo(troop.CurrentPosition, () => RMapEntityManager.I.GetEntity(troop.ID)?.Select(playAudio: true));

    /// <inheritdoc cref="JumpIntoTargetPosition"/>
    public static void FlyTo(Vector3 place, Action? callback = null, bool forceMoving = false) =>
        JumpIntoTargetPosition(place.X, place.Z, callback, forceMoving);

    /// <summary>Flies to a place at the height at which cities are looked at. From the parchment it is a jump.</summary>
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

    /// <summary>Flies to a thing from elsewhere in the game, and leaves room for its window.</summary>
    public static void JumpToThing(float x, float z, Action? then = null)
    {
        lastChosen = new(x, 0, z);
        FlyTo(BelowThing(lastChosen), then, forceMoving: true);
    }

    /// <summary>Gives up a jump from the parchment. Called when the player leaves the map, or it would go on the next time.</summary>
    public static void ForgetJump() => jump = null;

    /// <summary>Brings a chosen thing to where its window hangs below it.</summary>
    public static void LookAt(Vector3 place, Action onReach)
    {
        lastChosen = place;
        Fly(BelowThing(place), ZoomSeconds, onReach, forceMoving: false);
    }

    static Vector3 BelowThing(Vector3 place) => place - new Vector3(0, 0, RoomForWindow);

    /// <summary>Continues a jump. From the parchment it first leads down to where a flight can begin, once that has faded in.</summary>
    static void GoOnWithJump()
    {
        const float shorterZoom = .4f;
        if (jump is not var (target, onReach)) return;

        if (MapCameraMgr.currentCameraHeight > MAX_NORMAL_CAMERA_HEIGHT)
        {
            if (FadingTransitionFinished) MapMgr.LODSwitchCameraToHeight(target, HeightAfterJump);
            return;
        }

        // Forced, since the camera may still be on the way home when the map has only just opened.
        jump = null;
        Fly(target, shorterZoom, onReach, forceMoving: true);
    }

    static void Fly(Vector3 target, float zoomSeconds, Action? onReach, bool forceMoving) => MapCameraMgr.MoveCameraToTarget(
        target.X, target.Z, "city_world", MoveSeconds, zoomSeconds, onReach, forceMoving, clampToBorder: false);
}
