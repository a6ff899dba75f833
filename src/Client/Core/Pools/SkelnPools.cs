namespace Skeln;

// The framework's names for the game's pools.

public sealed class SkelnObjectPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null)
    : global::Common.Pool.ObjectPool<T>(actionOnGet, actionOnRelease) where T : class, new();

public static class SkelnListPool<T>
{
    public static List<T> Get() => global::Common.Pool.ListPool<T>.Get();
    public static void Release(List<T> list) => global::Common.Pool.ListPool<T>.Release(list);
}

public static class SkelnDictionaryPool<K, V> where K : notnull
{
    public static Dictionary<K, V> Get() => global::Common.Pool.DictionaryPool<K, V>.Get();
    public static void Release(Dictionary<K, V> dictionary) => global::Common.Pool.DictionaryPool<K, V>.Release(dictionary);
}

/// <summary>
/// One shared pool for each class of the framework. It isn't that of <see cref="global::Common.Pool.Pool{T}"/>: objects come back as they
/// were released, and the game's may hold something else.
/// </summary>
public static class SkelnPool<T> where T : class, new()
{
    static readonly SkelnObjectPool<T> objectPool = new();

    public static T Get() => objectPool.Get();
    public static void Release(T element) => objectPool.Release(element);
}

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
