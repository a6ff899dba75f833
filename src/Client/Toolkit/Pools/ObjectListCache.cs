namespace Common.Cache;

/// <summary>The copies of one template. The caller has to set a copy's parent and make sure that it is active.</summary>
public sealed class ObjectListCache(SceneObject template, int maxCount = 0)
{
    const int DefaultMaxCount = 30;

    readonly string objName = template.Name;
    readonly string key = $"{template.Name}#{ObjectCacheAutoId.AutoId}";
    readonly int maxContainerCount = maxCount > 0 ? maxCount : DefaultMaxCount;

    /// <summary>Copies in use, oldest first.</summary>
    readonly List<CacheInfo> containerSpawn = [];

    public SceneObject Template { get; set; } = template;

    /// <summary>Returns a copy. If the limit is reached, the oldest copy in use is recycled first, even if it is still shown.</summary>
    public CacheInfo Spawn()
    {
        if (containerSpawn.Count >= maxContainerCount) Recycle(containerSpawn[0]);
        return AcquireCopy();
    }

    /// <summary>Returns another copy, regardless of the limit.</summary>
    public CacheInfo Spawn<T>(out T? component) where T : class
    {
        var copy = AcquireCopy();
        component = copy.go.Find<T>();
        return copy;
    }

    /// <summary>Returns the given number of copies, regardless of the limit.</summary>
    public List<CacheInfo> SpawnList(int count) => [.. Enumerable.Range(0, Math.Max(0, count)).Select(_ => AcquireCopy())];

    public List<CacheInfo> SpawnList<T>(int count, out List<T?> listBehaviour) where T : class
    {
        var copies = SpawnList(count);
        listBehaviour = copies.ConvertAll(copy => copy.go.Find<T>());
        return copies;
    }

    /// <summary>Does nothing if the copy isn't in use.</summary>
    public void Recycle(CacheInfo info)
    {
        if (containerSpawn.Remove(info)) RecycleObject(info);
    }

    /// <param name="obj">Stored with the copy for its next use.</param>
    public void Recycle(SceneObject go, object? obj = null)
    {
        if (GetCacheInfo(go) is not { } info) return;

        info.obj = obj;
        Recycle(info);
    }

    /// <summary>Recycles all copies.</summary>
    public void RecycleList()
    {
        while (containerSpawn is [var oldest, ..]) Recycle(oldest);
    }

    public CacheInfo? GetCacheInfo(SceneObject go) => containerSpawn.Find(info => ReferenceEquals(info.go, go));

    CacheInfo AcquireCopy()
    {
        var copy = SpawnObject();
        containerSpawn.Add(copy);
        return copy;
    }

    CacheInfo SpawnObject()
    {
        while (ObjectCache<ObjectCacheInfo>.Get(key) is { } waiting)
        {
            if (waiting.cache.go != null)
                return waiting.cache;
        }

        var copy = Template.Clone();
        copy.Name = objName;
        return new CacheInfo(copy);
    }

    void RecycleObject(CacheInfo info)
    {
        if (info.go == null) return;

        info.go.SetParent(GameInstance.HideRootTran.SceneObject, keepPlace: false);
        ObjectCache<ObjectCacheInfo>.Recycle(new(key, new CacheInfo(info.go) { obj = info.obj }));
    }
}

/// <summary>One copy of a template.</summary>
public sealed class CacheInfo(SceneObject go)
{
    public SceneObject go { get; } = go;

    /// <summary>Custom data that the caller stores with the copy, such as one of its components.</summary>
    public object? obj { get; set; }

    public void Destroy()
    {
        obj = null;
        if (go == null) return;

        go.Active = false;
        go.SetParent(null);
        go.Destroy();
    }
}

/// <summary>A copy that is waiting to be reused.</summary>
public sealed record ObjectCacheInfo(string Key, CacheInfo cache) : ICache
{
    public bool IsStrong => false;
    public void Destroy() => cache.Destroy();
}

static class ObjectCacheAutoId
{
    static int autoId;

    public static int AutoId => ++autoId;
}
