namespace Skeln.Map;

[Later("Map")]
public static class MapPlugin
{
    public static void LoadPluginList(string jsonFilePath) { }
}
