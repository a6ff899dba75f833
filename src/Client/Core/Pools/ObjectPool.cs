namespace Common.Pool;

/// <summary>A pool of plain objects. The last one released is reused first. Release each object only once. Main thread only.</summary>
public class ObjectPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null) where T : class, new()
{
    readonly Stack<T> stack = [];

    /// <summary>Number of objects created by this pool.</summary>
    public int CountAll { get; private set; }
    public int CountInactive => stack.Count;
    public int CountActive => CountAll - CountInactive;

    public T Get()
    {
        if (!stack.TryPop(out var element))
        {
            element = new T();
            CountAll++;
        }

        actionOnGet?.Invoke(element);
        return element;
    }

    public void Release(T element)
    {
        if (stack.TryPeek(out var last) && ReferenceEquals(last, element))
        {
            Log.Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }

        actionOnRelease?.Invoke(element);
        stack.Push(element);
    }

    /// <summary>Drops the released objects and both callbacks.</summary>
    public void Clear()
    {
        stack.Clear();
        actionOnGet = null;
        actionOnRelease = null;
    }
}

/// <summary>A pool of empty lists, which keep their capacity.</summary>
public static class ListPool<T>
{
    static readonly ObjectPool<List<T>> listPool = new(null, list => list.Clear());

    public static List<T> Get() => listPool.Get();
    public static void Release(List<T> list) => listPool.Release(list);
}

/// <summary>A pool of empty dictionaries, which keep their capacity.</summary>
public static class DictionaryPool<K, V> where K : notnull
{
    static readonly ObjectPool<Dictionary<K, V>> dictionaryPool = new(null, dictionary => dictionary.Clear());

    public static Dictionary<K, V> Get() => dictionaryPool.Get();
    public static void Release(Dictionary<K, V> dictionary) => dictionaryPool.Release(dictionary);
}

/// <summary>A shared pool for each class. Objects aren't reset when they are released.</summary>
public static class Pool<T> where T : class, new()
{
    static readonly ObjectPool<T> objectPool = new();

    public static T Get() => objectPool.Get();
    public static void Release(T element) => objectPool.Release(element);
}
