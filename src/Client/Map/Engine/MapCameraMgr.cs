namespace Skeln.Map;

[Later("Map")]
public static class MapCameraMgr
{
    public static void EnableCameraZoom(bool enable) { }
    public static float mLastCameraHeight => 0;
}
