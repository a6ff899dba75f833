namespace Skeln;

[Later("Map")]
public static class TrackMgr
{
    public static void Init(string assetList) { }
    public static void DeInit() { }
}
