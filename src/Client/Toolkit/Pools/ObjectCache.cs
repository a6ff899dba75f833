namespace Common.Cache;

/// <summary>What can wait in an <see cref="ObjectCache{T}"/>.</summary>
public interface ICache
{
    /// <summary>A strong entry doesn't age.</summary>
    bool IsStrong { get; }
    string Key { get; }
    void Destroy();
}

/// <summary>Where given-back things wait to be used again, until they are too old or too many.</summary>
public static class ObjectCache<T> where T : class, ICache
{
    const int FramesBetweenSweeps = 30;

    public static int maxSize = 200;

    /// <summary>Seconds of game time.</summary>
    public static float delayDestroyTime = 30;

    /// <summary>The oldest comes first.</summary>
    static readonly LinkedList<ObjectData> byAge = [];

    /// <summary>The frames since the last sweep.</summary>
    static int tempCount;

    readonly record struct ObjectData(T Data, float Time);

    /// <summary>Takes the oldest entry of the key out.</summary>
    public static T? Get(string key)
    {
        for (var node = byAge.First; node != null; node = node.Next)
        {
            if (node.Value.Data.Key != key) continue;

            byAge.Remove(node);
            return node.Value.Data;
        }

        return null;
    }

    public static void Recycle(T t)
    {
        if (byAge.Count == 0) FrameUpdateMgr.RegisterLateUpdate(byAge, Update);
        byAge.AddLast(new ObjectData(t, Clock.Time));
        while (byAge.Count > maxSize && byAge.First is { } oldest) Remove(oldest);
    }

    public static void Clear(bool isClearStrong) => Sweep(float.PositiveInfinity, isClearStrong);

    static void Update(float time)
    {
        tempCount++;
        if (tempCount <= FramesBetweenSweeps) return;

        tempCount = 0;
        Sweep(Clock.Time - delayDestroyTime, strongToo: false);
    }

    static void Sweep(float before, bool strongToo)
    {
        for (var node = byAge.First; node != null && node.Value.Time < before;)
        {
            var next = node.Next;
            if (strongToo || !node.Value.Data.IsStrong) Remove(node);
            node = next;
        }
    }

    static void Remove(LinkedListNode<ObjectData> node)
    {
        byAge.Remove(node);
        node.Value.Data.Destroy();
    }
}
