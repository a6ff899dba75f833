namespace Skeln;

[Later("Map")]
public static class MapLodChangeRegistry
{
    public static void Init() { }
    public static void DeInit() { }
}
