namespace Skeln.Act;

[Later("Map")]
public static class ActorMgr
{
    public static void Init() { }
    public static void DeInit() { }
}
