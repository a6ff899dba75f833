namespace Skeln;

/// <summary>Instances released by one owner, by path. The owner's next loads reuse them.</summary>
public sealed class ResourceCache
{
    readonly ObjectPool pool;
    readonly SceneObject root = new(nameof(ResourceCache));

    public ResourceCache(int capacity)
    {
        pool = new ObjectPool(capacity);
        root.KeepOnLoad();
    }

    public T? Load<T>(string path) where T : EngineObject => Take<T>(path).Alive ?? ResourceMgr.LoadResource<T>(path);

    /// <summary>If the cache has an instance, still calls back in a later frame.</summary>
    public void LoadAsync<T>(string path, AssetLoadCallback? onOver) where T : EngineObject
    {
        if (Take<T>(path).Alive is { } stored)
            RoutineMgr.DelayCall(() => onOver?.Invoke(path, stored, null, null));
        else
            ResourceMgr.LoadResourceAsync<T>(path, onOver);
    }

    /// <summary>Returns false if the object isn't accepted. The caller then remains responsible for it.</summary>
    public bool Unload(string path, EngineObject? obj)
    {
        if (obj == null || !pool.Add(path, obj)) return false;

        if (root != null && obj.Alive is SceneObject instance) instance.SetParent(root, keepPlace: false);
        return true;
    }

    /// <summary>Destroys the cached instances. Shared assets are only removed from the cache.</summary>
    public void Clear()
    {
        foreach (var instance in pool.Clear().OfType<SceneObject>()) instance.Alive?.Destroy();
        root.Alive?.Destroy();
    }

    T? Take<T>(string path) where T : EngineObject => pool.Get(path) as T;
}
