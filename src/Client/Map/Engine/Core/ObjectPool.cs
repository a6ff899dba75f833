namespace Skeln.Map;

/// <summary>What was given back last is handed out first.</summary>
public sealed class ObjectPool<T>(int capacity, Func<T> creator, Action<T>? deconstructor = null) where T : class
{
    readonly List<T> free = new(capacity);

    public IReadOnlyList<T> objects => free;

    public T Require()
    {
        if (free is not [.., var last]) return creator();

        free.RemoveAt(free.Count - 1);
        return last;
    }

    public void Release(T obj)
    {
        deconstructor?.Invoke(obj);
        free.Add(obj);
    }

    public void Clear() => free.Clear();
}
