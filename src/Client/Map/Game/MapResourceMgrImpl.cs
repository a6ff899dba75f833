/*
 * Forwards the map engine's asset requests to the static ResourceMgr, except that templates come
 * straight from Assets and text streams are built here from the loaded bytes.
 */
using AB;

namespace Skeln.Map;

/// <summary>Gives the map engine access to the game's assets.</summary>
public sealed class MapResourceMgrImpl : IMapResourceMgr
{
    public bool Exists(string assetPath) => ResourceMgr.Exists(assetPath);
    public T? LoadResource<T>(string path) where T : EngineObject => ResourceMgr.LoadResource<T>(path);
    public SceneObject? LoadSceneObject(string path) => ResourceMgr.LoadSceneObject(path);

    // ResourceMgr may return an instance instead of the template itself.
    public SceneObject? LoadTemplate(string path) => Assets.LoadAsset(path, typeof(SceneObject)).As(typeof(SceneObject)) as SceneObject;

    public Material? LoadMaterial(string path) => ResourceMgr.LoadMaterial(path);
    public Texture? LoadTexture(string path) => ResourceMgr.LoadTexture(path);
    public byte[]? LoadTextBytes(string assetPath) => ResourceMgr.LoadTextBytes(assetPath);
    /// <summary>
    /// Null when the bytes are empty as well as when there are none, so a stream that is returned
    /// has at least one byte to read. It reads directly from the loaded array.
    /// </summary>
    public Stream? LoadTextStream(string assetPath) =>
        LoadTextBytes(assetPath) is { Length: > 0 } bytes ? new MemoryStream(bytes, writable: false) : null;
    public void UnloadText(string assetPath) => ResourceMgr.UnloadText(assetPath);
}
