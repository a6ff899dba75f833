namespace Skeln;

/// <summary>Loaded objects by key. Each key holds one more than the capacity at most and gives its newest first.</summary>
public sealed class ObjectPool(int capacity)
{
    readonly Dictionary<string, Stack<object>> poolMap = [];

    public object? Get(string? key) =>
        key != null && poolMap.TryGetValue(key, out var stored) && stored.TryPop(out var obj) ? obj : null;

    /// <summary>False when the object is refused: it then stays the caller's.</summary>
    public bool Add(string? key, object? obj)
    {
        if (obj == null || string.IsNullOrEmpty(key)) return false;

        var stored = poolMap.GetOrAdd(key);
        if (stored.Count > capacity) return false;

        stored.Push(obj);
        return true;
    }

    /// <summary>Empties the pool and hands all that it held to the caller, to dispose of.</summary>
    public List<object> Clear()
    {
        List<object> all = [.. poolMap.Values.SelectMany(stored => stored)];
        poolMap.Clear();
        return all;
    }
}
