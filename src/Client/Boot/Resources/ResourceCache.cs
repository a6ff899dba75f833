namespace Skeln;

/// <summary>Instances that one user has given back, by path, for that user's next loads.</summary>
public sealed class ResourceCache
{
    readonly ObjectPool m_Pool;
    readonly SceneObject m_Root = new(nameof(ResourceCache));

    public ResourceCache(int capacity)
    {
        m_Pool = new ObjectPool(capacity);
        m_Root.KeepOnLoad();
    }

    public T? Load<T>(string path) where T : EngineObject => Take<T>(path).Alive ?? ResourceMgr.LoadResource<T>(path);

    /// <summary>Calls back in a later frame, also with a stored instance.</summary>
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
        if (obj == null || !m_Pool.Add(path, obj)) return false;

        if (m_Root != null && obj.Alive is SceneObject instance) instance.SetParent(m_Root, keepPlace: false);
        return true;
    }

    /// <summary>Destroys the stored instances. Shared assets are only forgotten.</summary>
    public void Clear()
    {
        foreach (var instance in m_Pool.Clear().OfType<SceneObject>()) instance.Alive?.Destroy();
        m_Root.Alive?.Destroy();
    }

    T? Take<T>(string path) where T : EngineObject => m_Pool.Get(path) as T;
}
