namespace Skeln.Act;

[Later("Map")]
public static class ActMgr
{
    public static void Init(string assetFilter, Action<string?, bool, float> playSound) { }
    public static void DeInit() { }
    public static void Update() { }
}
