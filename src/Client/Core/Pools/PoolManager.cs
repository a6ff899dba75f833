using System.Diagnostics.CodeAnalysis;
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

        if (IsHaveSameSceneObject(path, obj, out var pooled))
        {
            pooled.InitPoolItemInfo();
            HidePoolItem(pooled);
            return;
        }

        var item = new TimePoolItem(path, obj, action);
        if (lifeTime != 0) item.SetLiftTime(lifeTime);
        HidePoolItem(item);
        Common.DictionaryListAdd(poolItemDic, path, item);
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

    /// <summary>Whether the object is pooled already.</summary>
    bool IsHaveSameSceneObject(string path, EngineObject obj, [NotNullWhen(true)] out TimePoolItem? pooled)
    {
        pooled = poolItemDic.GetValueOrDefault(path)?.Find(item => item.Obj == obj);
        return pooled != null;
    }

    /// <param name="items">All that wait under the item's path. The last of them also releases the asset behind them.</param>
    static void Unload(TimePoolItem item, List<TimePoolItem> items)
    {
        items.Remove(item);
        item.Unload(isUnload: items.Count == 0);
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
    float recycleTime = Clock.RealTime;
    float lifeTime = PoolConst.POOL_ITEM_LIFE_TIME;

    public EngineObject Obj => obj;

    public void InitPoolItemInfo()
    {
        recycleTime = Clock.RealTime;
        lifeTime = PoolConst.POOL_ITEM_LIFE_TIME;
    }

    public void SetLiftTime(float time) => lifeTime = time;
    public bool HasExpired(float now) => lifeTime >= 0 && now - recycleTime >= lifeTime;

    /// <summary>A scene object is destroyed, a shared asset only let go.</summary>
    /// <param name="isUnload">Whether the object was the last of its path, so that the asset behind it is released too.</param>
    public void Unload(bool isUnload)
    {
        if (obj.Alive is SceneObject instance) instance.Destroy();
        destoryAction?.Invoke();
        if (isUnload) AB.Assets.Unload(path);
    }
}
