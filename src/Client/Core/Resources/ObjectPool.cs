namespace Skeln;

/// <summary>A pool of loaded objects by key. Keeps up to capacity + 1 objects per key, and returns the newest first.</summary>
public sealed class ObjectPool(int capacity)
{
    readonly Dictionary<string, Stack<object>> poolMap = [];

    public object? Get(string? key) =>
        key != null && poolMap.TryGetValue(key, out var stored) && stored.TryPop(out var obj) ? obj : null;

    /// <summary>Returns false if the object isn't accepted. The caller then remains responsible for it.</summary>
    public bool Add(string? key, object? obj)
    {
        if (obj == null || string.IsNullOrEmpty(key)) return false;

        var stored = poolMap.GetOrAdd(key);
        if (stored.Count > capacity) return false;

        stored.Push(obj);
        return true;
    }

    /// <summary>Empties the pool and returns its contents, which the caller must dispose of.</summary>
    public List<object> Clear()
    {
        List<object> all = [.. poolMap.Values.SelectMany(stored => stored)];
        poolMap.Clear();
        return all;
    }
}
