namespace Common.Cache;

/// <summary>An object that can be kept in an <see cref="ObjectCache{T}"/>.</summary>
public interface ICache
{
    /// <summary>Whether the object is kept regardless of its age. It is still destroyed if there are too many.</summary>
    bool IsStrong { get; }
    string Key { get; }
    void Destroy();
}

/// <summary>Keeps returned objects for reuse, until they are too old or there are too many.</summary>
public static class ObjectCache<T> where T : class, ICache
{
    const int FramesBetweenSweeps = 30;

    public static int maxSize = 200;

    /// <summary>Seconds of game time.</summary>
    public static float delayDestroyTime = 30;

    /// <summary>Sorted by age, oldest first.</summary>
    static readonly LinkedList<ObjectData> byAge = [];

    static int framesSinceSweep;

    readonly record struct ObjectData(T Data, float Time);

    /// <summary>Removes and returns the oldest entry with that key.</summary>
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
        framesSinceSweep++;
        if (framesSinceSweep <= FramesBetweenSweeps) return;

        framesSinceSweep = 0;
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
