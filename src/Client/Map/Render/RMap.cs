namespace Render;

[Later("Map")]
public static class RMap
{
    public static void InitMapMgr() { }
    public static void DeInitMapMgr() { }
    public static void InitRMap() { }
    public static void DeInitRMap() { }
    public static bool FadingTransitionFinished => true;
}
