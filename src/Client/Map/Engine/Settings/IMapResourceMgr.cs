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

    /// <summary>Must be called once after each reading, even if there was nothing to read.</summary>
    void UnloadText(string assetPath);
}
