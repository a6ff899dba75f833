namespace Skeln;

/// <summary>Instances that one user has given back, by path, for that user's next loads.</summary>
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

    /// <summary>Calls back in a later frame, even with a stored instance.</summary>
    public void LoadAsync<T>(string path, AssetLoadCallback? onOver) where T : EngineObject
    {
        if (Take<T>(path).Alive is { } stored)
            RoutineMgr.DelayCall(() => onOver?.Invoke(path, stored, null, null));
        else
            ResourceMgr.LoadResourceAsync<T>(path, onOver);
    }

    /// <summary>False when it has no room for the object, which then stays the caller's.</summary>
    public bool Unload(string path, EngineObject? obj)
    {
        if (obj == null || !pool.Add(path, obj)) return false;

        if (root != null && obj.Alive is SceneObject instance) instance.SetParent(root, keepPlace: false);
        return true;
    }

    /// <summary>Destroys the stored instances. Shared assets are only forgotten.</summary>
    public void Clear()
    {
        foreach (var instance in pool.Clear().OfType<SceneObject>()) instance.Alive?.Destroy();
        root.Alive?.Destroy();
    }

    T? Take<T>(string path) where T : EngineObject => pool.Get(path) as T;
}
