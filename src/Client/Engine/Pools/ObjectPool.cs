namespace GameEngine;

public sealed class ObjectPool<T>(System.Action<T>? actionOnGet, System.Action<T>? actionOnRelease) where T : class, new()
{
    readonly Stack<T> m_Stack = [];

    public int countAll { get; private set; }
    public int countInactive => m_Stack.Count;
    public int countActive => countAll - countInactive;

    public T Get()
    {
        if (!m_Stack.TryPop(out var element))
        {
            element = new T();
            countAll++;
        }

        actionOnGet?.Invoke(element);
        return element;
    }

    public void Release(T element)
    {
        if (m_Stack.TryPeek(out var top) && top == element)
        {
            LogManager.writeError("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }

        actionOnRelease?.Invoke(element);
        m_Stack.Push(element);
    }
}

public static class ListPool<T>
{
    static readonly ObjectPool<List<T>> _listPool = new(null, list => list.Clear());

    public static List<T> Get() => _listPool.Get();
    public static void Release(List<T> list) => _listPool.Release(list);
}

public static class DictPool<T, TV> where T : notnull
{
    static readonly ObjectPool<Dictionary<T, TV>> _dictPool = new(null, dict => dict.Clear());

    public static Dictionary<T, TV> Get() => _dictPool.Get();
    public static void Release(Dictionary<T, TV> dict) => _dictPool.Release(dict);
}
