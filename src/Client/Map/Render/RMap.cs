namespace Render;

[Later("Map")]
public static class RMap
{
    public static void InitMapMgr() { }
    public static void DeInitMapMgr() { }
    public static void InitRMap() { }
    public static void DeInitRMap() { }
    public static bool FadingTransitionFinished => true;
    public static void JumpIntoTargetPosition(float x, float z, Action? callback, bool animate) { }
    public static Vector3 ViewCenter => default;
    public static Vector3 GetLastClickPosition() => default;
}
