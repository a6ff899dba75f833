namespace Skeln.Map;

/// <summary>Loads everything for the engine that is stored under a path. Gives null for what is missing.</summary>
public interface IMapResourceMgr
{
    bool Exists(string assetPath);

    T? LoadResource<T>(string path) where T : EngineObject;

    /// <summary>A new instance, which belongs to the caller.</summary>
    SceneObject? LoadSceneObject(string path);

    /// <summary>The shared template itself.</summary>
    SceneObject? LoadTemplate(string path);

    Material? LoadMaterial(string path);

    Texture? LoadTexture(string path);

    byte[]? LoadTextBytes(string assetPath);

    /// <summary>Null for an empty file, too.</summary>
    Stream? LoadTextStream(string assetPath);

    /// <summary>Must be called once after each reading, also if there was nothing to read.</summary>
    void UnloadText(string assetPath);
}

/// <summary>The resource manager that the game has given to the engine.</summary>
public static class MapModuleResourceMgr
{
    static IMapResourceMgr manager = null!;

    public static void SetResourceManagerImpl(IMapResourceMgr mgr) => manager = mgr;

    public static bool Exists(string assetPath) => manager.Exists(assetPath);
    public static T? LoadResource<T>(string path) where T : EngineObject => manager.LoadResource<T>(path);

    /// <summary>Null for a missing file.</summary>
    public static T? LoadIfThere<T>(string path) where T : EngineObject => Exists(path) ? LoadResource<T>(path) : null;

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
