namespace Skeln.Map;

[Later("Map")]
public sealed class Map
{
    public static Map? currentMap => null;
}
