namespace Skeln.Map;

/// <summary>Loads the engine's resources by their path. Returns null if a resource is missing.</summary>
public interface IMapResourceMgr
{
    bool Exists(string assetPath);

    T? LoadResource<T>(string path) where T : EngineObject;

    /// <summary>Returns a new instance, which belongs to the caller.</summary>
    SceneObject? LoadSceneObject(string path);

    /// <summary>Returns the shared template itself.</summary>
    SceneObject? LoadTemplate(string path);

    Material? LoadMaterial(string path);

    Texture? LoadTexture(string path);

    byte[]? LoadTextBytes(string assetPath);

    /// <summary>Also returns null for an empty file.</summary>
    Stream? LoadTextStream(string assetPath);

    /// <summary>Must be called once after each read, even if the file was missing.</summary>
    void UnloadText(string assetPath);
}
