using Skeln.Helper;

namespace Skeln.Pool;

/// <summary>Keeps given-back assets and scene objects under their paths for a while, so that the next load can take one.</summary>
public sealed class PoolManager(FrameContainers container)
{
    readonly Dictionary<string, List<TimePoolItem>> poolItemDic = [];
    float lastsUpdateTime;

    /// <summary>Takes the path's most recent object out of the pool. It is still parked: the caller places and shows it.</summary>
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

    /// <summary>Whether an object waits under the path.</summary>
    public bool Holds(string path) => poolItemDic.TryGetValue(path, out var items) && items.Exists(item => item.Obj != null);

    /// <summary>An object that is already pooled only starts its default life time afresh.</summary>
    /// <param name="lifeTime">Real seconds; 0 is the default, below 0 for ever.</param>
    /// <param name="action">Runs when the pool unloads the object.</param>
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

    /// <summary>To be called every frame. Unloads one item in five seconds at most, so that no frame pays for many.</summary>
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

    /// <param name="items">All that wait under the item's path.</param>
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
    /// <summary>How many seconds an item waits, unless its caller says otherwise.</summary>
    public const float POOL_ITEM_LIFE_TIME = 30;

    /// <summary>The seconds between two looks for items whose time is over.</summary>
    public const float POOL_ITEM_UPDATE_INTERVAL_TIME = 5;
}

/// <summary>One object that waits in the <see cref="PoolManager"/>.</summary>
sealed class TimePoolItem(string path, EngineObject obj, Action? destoryAction)
{
    float recycleTime, lifeTime;

    public EngineObject Obj => obj;

    /// <summary>From now on the item waits for the default life time.</summary>
    public void InitPoolItemInfo()
    {
        recycleTime = Clock.RealTime;
        lifeTime = PoolConst.POOL_ITEM_LIFE_TIME;
    }

    public void SetLiftTime(float time) => lifeTime = time;
    public bool HasExpired(float now) => lifeTime >= 0 && now - recycleTime >= lifeTime;

    /// <summary>A scene object is destroyed, a shared asset only let go.</summary>
    /// <param name="isLast">Whether no other waits under the path, so that the asset behind them is released too.</param>
    public void Unload(bool isLast)
    {
        if (obj.Alive is SceneObject instance) instance.Destroy();
        destoryAction?.Invoke();
        if (isLast) AB.Assets.Unload(path);
    }
}
