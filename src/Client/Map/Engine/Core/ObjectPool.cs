namespace Skeln.Map;

/// <summary>
/// Reuses objects that have been returned. A large pool that runs out creates several at once and reserves space for all of them, so that
/// it soon stops allocating.
/// </summary>
public sealed class ObjectPool<T>(int capacity, Func<T> creator, Action<T>? deconstructor = null) where T : class
{
    readonly List<T> free = new(capacity);
    int createdCount;

    public IReadOnlyList<T> objects => free;

    public T Require()
    {
        if (free.Count == 0) return CreateBatch();

        var last = free[^1];
        free.RemoveAt(free.Count - 1);
        return last;
    }

    public void Release(T obj)
    {
        deconstructor?.Invoke(obj);
        free.Add(obj);
    }

    public void Clear() => free.Clear();

    /// <summary>Creates one object, plus an eighth of the total so far in advance.</summary>
    T CreateBatch()
    {
        int extraCount = createdCount / 8;
        createdCount += extraCount + 1;
        free.EnsureCapacity(createdCount);
        for (int i = 0; i < extraCount; i++) free.Add(creator());
        return creator();
    }
}
