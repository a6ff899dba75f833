namespace Skeln;

// The framework's pools work like the game's, but keep a stock of their own.

public sealed class SkelnObjectPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null)
    : global::Common.Pool.ObjectPool<T>(actionOnGet, actionOnRelease) where T : class, new();

public static class SkelnListPool<T>
{
    static readonly SkelnObjectPool<List<T>> _listPool = new(null, list => list.Clear());

    public static List<T> Get() => _listPool.Get();
    public static void Release(List<T> list) => _listPool.Release(list);
}

public static class SkelnDictionaryPool<K, V> where K : notnull
{
    static readonly SkelnObjectPool<Dictionary<K, V>> _listPool = new(null, dictionary => dictionary.Clear());

    public static Dictionary<K, V> Get() => _listPool.Get();
    public static void Release(Dictionary<K, V> dictionary) => _listPool.Release(dictionary);
}

public static class SkelnPool<T> where T : class, new()
{
    static readonly SkelnObjectPool<T> _objectPool = new();

    public static T Get() => _objectPool.Get();
    public static void Release(T element) => _objectPool.Release(element);
}

/// <summary>Loaded objects by key. Each key holds one more than the capacity at most and gives its newest first.</summary>
public sealed class ObjectPool(int capacity)
{
    readonly Dictionary<string, Stack<object>> m_PoolMap = [];

    public object? Get(string? key) =>
        key != null && m_PoolMap.TryGetValue(key, out var stored) && stored.TryPop(out var obj) ? obj : null;

    /// <summary>False when the object is refused: it then stays the caller's.</summary>
    public bool Add(string? key, object? obj)
    {
        if (obj == null || string.IsNullOrEmpty(key)) return false;
        if (!m_PoolMap.TryGetValue(key, out var stored)) m_PoolMap[key] = stored = [];
        if (stored.Count > capacity) return false;

        stored.Push(obj);
        return true;
    }

    /// <summary>Empties the pool and hands all that it held to the caller, to dispose of.</summary>
    public List<object> Clear()
    {
        List<object> all = [.. m_PoolMap.Values.SelectMany(stored => stored)];
        m_PoolMap.Clear();
        return all;
    }
}
