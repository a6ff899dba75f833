using Skeln.Helper;

namespace Skeln.Pool;

/// <summary>Keeps released assets and scene objects for a while, by path, so that the next load can reuse them.</summary>
public sealed class PoolManager(FrameContainers container)
{
    readonly Dictionary<string, List<TimePoolItem>> poolItemDic = [];
    float lastsUpdateTime;

    /// <summary>Returns the most recently released object for the path. It is still hidden: the caller must place and show it.</summary>
    public EngineObject? GetFreePoolItem(string path)
    {
        if (!poolItemDic.TryGetValue(path, out var items)) return null;

        while (items is [.., var item])
        {
            if (item.Obj != null)
            {
                items.RemoveAt(items.Count - 1);
                return item.Obj;
            }

            Unload(item, items);
        }

        return null;
    }

    /// <summary>Whether the pool contains an object for the path.</summary>
    public bool Contains(string path) => poolItemDic.TryGetValue(path, out var items) && items.Exists(item => item.Obj != null);

    /// <summary>If the object is already in the pool, this only resets its lifetime to the default.</summary>
    /// <param name="lifeTime">Lifetime in real seconds. 0 means the default; negative values keep the object for ever.</param>
    /// <param name="action">Called when the pool unloads the object.</param>
    public void RecycleItem(string? path, EngineObject? obj, float lifeTime = 0, Action? action = null)
    {
        if (string.IsNullOrEmpty(path) || obj == null) return;

        var items = poolItemDic.GetOrAdd(path);
        var item = items.Find(pooled => pooled.Obj == obj);
        bool isNew = item == null;
        item ??= new(path, obj, action);

        item.InitPoolItemInfo();
        HidePoolItem(item);
        if (!isNew) return;

        if (lifeTime != 0) item.SetLiftTime(lifeTime);
        items.Add(item);
    }

    /// <summary>Called every frame. Unloads at most one item every five seconds, to avoid frame drops.</summary>
    public void Update()
    {
        float now = Clock.RealTime;
        if (now - lastsUpdateTime < PoolConst.POOL_ITEM_UPDATE_INTERVAL_TIME) return;

        lastsUpdateTime = now;
        foreach (var items in poolItemDic.Values)
        {
            foreach (var item in items)
            {
                if (item.Obj != null && !item.HasExpired(now)) continue;

                Unload(item, items);
                return;
            }
        }
    }

    public void UnloadAllFree()
    {
        var lists = poolItemDic.Values.ToArray();
        poolItemDic.Clear();
        foreach (var items in lists)
        {
            while (items is [var item, ..]) Unload(item, items);
        }
    }

    /// <param name="items">All pooled items with the same path.</param>
    static void Unload(TimePoolItem item, List<TimePoolItem> items)
    {
        items.Remove(item);
        item.Unload(isLast: items.Count == 0);
    }

    void HidePoolItem(TimePoolItem item)
    {
        if (item.Obj.Alive is SceneObject parked) parked.SetParent(container.poolContainer);
    }
}

public static class PoolConst
{
    /// <summary>Default lifetime of an item in seconds.</summary>
    public const float POOL_ITEM_LIFE_TIME = 30;

    /// <summary>Seconds between two checks for expired items.</summary>
    public const float POOL_ITEM_UPDATE_INTERVAL_TIME = 5;
}

/// <summary>An object in the <see cref="PoolManager"/>.</summary>
sealed class TimePoolItem(string path, EngineObject obj, Action? destoryAction)
{
    float recycleTime, lifeTime;

    public EngineObject Obj => obj;

    /// <summary>Restarts the lifetime, with its default value.</summary>
    public void InitPoolItemInfo()
    {
        recycleTime = Clock.RealTime;
        lifeTime = PoolConst.POOL_ITEM_LIFE_TIME;
    }

    public void SetLiftTime(float time) => lifeTime = time;
    public bool HasExpired(float now) => lifeTime >= 0 && now - recycleTime >= lifeTime;

    /// <summary>Destroys a scene object. A shared asset is only released.</summary>
    /// <param name="isLast">Whether this is the last item for its path, so that the underlying asset must be released too.</param>
    public void Unload(bool isLast)
    {
        if (obj.Alive is SceneObject instance) instance.Destroy();
        destoryAction?.Invoke();
        if (isLast) AB.Assets.Unload(path);
    }
}
