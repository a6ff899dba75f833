namespace G4;

[Later("Map")]
public static class TroopUtils
{
    public static void Init(int size) { }
    public static void DeInit() { }
}
