namespace Skeln;

// Other names for the game's pools.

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

/// <summary>A shared pool for each class. Independent of <see cref="global::Common.Pool.Pool{T}"/>.</summary>
public static class SkelnPool<T> where T : class, new()
{
    static readonly SkelnObjectPool<T> objectPool = new();

    public static T Get() => objectPool.Get();
    public static void Release(T element) => objectPool.Release(element);
}
