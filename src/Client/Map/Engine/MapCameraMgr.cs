/*
 * Keeps no camera state: the move and zoom methods do nothing, the heights read 0 and no move is
 * reported as running. Neither callback nor onReach is invoked, so nothing may wait for them.
 */
namespace Skeln.Map;

[Later("Map")]
public static class MapCameraMgr
{
    public static void EnableCameraZoom(bool enable) { }
    public static float mLastCameraHeight => 0;
    public static void MoveCameraToTarget(
        float x, float z, string cameraSettingName, float moveDuration, float zoomDuration, Action? callback, bool forceMoving, bool clampToBorder) { }
    public static float mCurrentCameraHeight => 0;
    public static bool mIsMovingToTarget => false;
    public static float GetCameraHeight(string settingName) => 0;
    public static void MoveCameraToTargetRevHeight(float x, float z, float height, float moveDuration, float zoomDuration, Action? onReach) { }
}
