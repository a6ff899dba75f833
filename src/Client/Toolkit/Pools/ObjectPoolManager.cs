namespace Common.Cache;

/// <summary>
/// Pools template copies for windows that show many short-lived ones. A pool is identified by panel and key, or by key alone.
/// When spawning, <c>go</c> is the template, which only later calls with a panel can omit. When recycling, it is the copy.
/// </summary>
public sealed class ObjectPoolManager : SessionIns<ObjectPoolManager>
{
    readonly Dictionary<int, Dictionary<string, ObjectListCache>> panelObjectListCacheDic = [];
    readonly Dictionary<string, ObjectListCache> objectListCacheDic = [];

    /// <summary>Sets how many unused copies may be kept, for all templates together.</summary>
    public void SetMaxSize(int size) => ObjectCache<ObjectCacheInfo>.maxSize = size;

    /// <summary>Sets how many seconds unused copies are kept.</summary>
    public void SetDestroyDelay(int delayDestroyTime) => ObjectCache<ObjectCacheInfo>.delayDestroyTime = delayDestroyTime;

    public CacheInfo? Spawn(int panelId, string key, SceneObject? go, int maxCount = 0) =>
        GetObjectListCache(panelId, key, go, maxCount)?.Spawn();

    public CacheInfo Spawn<T>(int panelId, string key, SceneObject? go, out T? behaviour) where T : class =>
        GetRequiredCache(panelId, key, go).Spawn(out behaviour);

    public List<CacheInfo> SpawnList(int panelId, string key, SceneObject? go, int count) =>
        GetRequiredCache(panelId, key, go).SpawnList(count);

    public List<CacheInfo> SpawnList<T>(int panelID, string key, SceneObject? go, int count, out List<T?> listBehaviour) where T : class =>
        GetRequiredCache(panelID, key, go).SpawnList(count, out listBehaviour);

    public void Recycle(int panelId, string key, SceneObject go, object? obj = null) => GetObjectListCache(panelId, key)?.Recycle(go, obj);
    public void RecycleList(int panelId, string key) => GetObjectListCache(panelId, key)?.RecycleList();

    public void RecyclePanelIdAllCacheObject(int panelId)
    {
        if (GetObjectPanelIdAllCacheDic(panelId) is { } caches) RecycleAll(caches);
    }

    /// <summary>Returns a copy from the pool with that key. If none is given, the template's name is the key.</summary>
    public CacheInfo? Spawn(SceneObject? go, string? key = null) => GetSharedCache(go, key)?.Spawn();
    public List<CacheInfo>? SpawnList(SceneObject? go, int count, string? key = null) => GetSharedCache(go, key)?.SpawnList(count);
    public List<SceneObject>? SpawnObjList(SceneObject? go, int count, string? key = null) =>
        SpawnList(go, count, key)?.ConvertAll(copy => copy.go);

    public void Recycle(string? key, SceneObject go, object? obj = null) => GetObjectListCache(KeyOf(go, key))?.Recycle(go, obj);
    public void RecycleList(string key) => GetObjectListCache(key)?.RecycleList();

    public Dictionary<string, ObjectListCache>? GetObjectPanelIdAllCacheDic(int panelId) =>
        panelObjectListCacheDic.GetValueOrDefault(panelId);

    public ObjectListCache? GetObjectListCache(string key, SceneObject? go = null) => FindOrCreate(objectListCacheDic, key, go, 0);

    public ObjectListCache? GetObjectListCache(int panelID, string key, SceneObject? go = null, int maxCount = 0)
    {
        if (go != null && !panelObjectListCacheDic.ContainsKey(panelID))
            panelObjectListCacheDic[panelID] = [];
        return GetObjectPanelIdAllCacheDic(panelID) is { } caches ? FindOrCreate(caches, key, go, maxCount) : null;
    }

    /// <summary>Destroys every copy, even those that windows still show.</summary>
    protected override void OnSessionEnd()
    {
        foreach (var caches in panelObjectListCacheDic.Values) RecycleAll(caches);
        panelObjectListCacheDic.Clear();
        RecycleAll(objectListCacheDic);
        ObjectCache<ObjectCacheInfo>.Clear(isClearStrong: true);
    }

    ObjectListCache GetRequiredCache(int panelId, string key, SceneObject? go) =>
        GetObjectListCache(panelId, key, go)
            ?? throw new ArgumentNullException(nameof(go), $"The first spawn of \"{key}\" needs a template.");

    ObjectListCache? GetSharedCache(SceneObject? go, string? key) => go == null ? null : GetObjectListCache(KeyOf(go, key), go);

    static string KeyOf(SceneObject go, string? key) => string.IsNullOrEmpty(key) ? go.Name : key;

    static ObjectListCache? FindOrCreate(Dictionary<string, ObjectListCache> caches, string key, SceneObject? template, int maxCount)
    {
        if (!caches.TryGetValue(key, out var cache))
        {
            if (template == null) return null;

            cache = new(template, maxCount);
            caches[key] = cache;
        }

        // A window that has been recreated comes with a new template.
        if (cache.Template == null && template != null) cache.Template = template;
        return cache;
    }

    static void RecycleAll(Dictionary<string, ObjectListCache> caches)
    {
        foreach (var cache in caches.Values) cache.RecycleList();
    }
}
