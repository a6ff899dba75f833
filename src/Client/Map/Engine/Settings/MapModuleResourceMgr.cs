namespace Skeln.Map;

/// <summary>Gives access to the resource manager that the game has set for the engine.</summary>
public static class MapModuleResourceMgr
{
    static IMapResourceMgr manager = null!;

    public static void SetResourceManagerImpl(IMapResourceMgr mgr) => manager = mgr;

    public static bool Exists(string assetPath) => manager.Exists(assetPath);
    public static T? LoadResource<T>(string path) where T : EngineObject => manager.LoadResource<T>(path);

    /// <summary>Returns null if the file is missing.</summary>
    public static T? LoadIfExists<T>(string path) where T : EngineObject => Exists(path) ? LoadResource<T>(path) : null;

    public static SceneObject? LoadSceneObject(string path) => manager.LoadSceneObject(path);
    public static SceneObject? LoadTemplate(string path) => manager.LoadTemplate(path);
    public static Material? LoadMaterial(string path) => manager.LoadMaterial(path);
    public static Texture? LoadTexture(string path) => manager.LoadTexture(path);
    public static byte[]? LoadTextBytes(string assetPath) => manager.LoadTextBytes(assetPath);
    public static Stream? LoadTextStream(string assetPath) => manager.LoadTextStream(assetPath);
    public static void UnloadText(string assetPath) => manager.UnloadText(assetPath);

    /// <summary>Reads the bytes of a file, and unloads it at once.</summary>
    public static byte[]? ReadOnce(string assetPath)
    {
        byte[]? bytes = LoadTextBytes(assetPath);
        UnloadText(assetPath);
        return bytes;
    }
}
