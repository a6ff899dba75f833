namespace Skeln.Map;

/// <summary>What was given back last is handed out first.</summary>
public sealed class ObjectPool<T>(int capacity, Func<T> creator, Action<T>? deconstructor = null) where T : class
{
    readonly List<T> mObjects = new(capacity);

    public IReadOnlyList<T> objects => mObjects;

    public T Require()
    {
        if (mObjects is not [.., var last]) return creator();

        mObjects.RemoveAt(mObjects.Count - 1);
        return last;
    }

    public void Release(T obj)
    {
        deconstructor?.Invoke(obj);
        mObjects.Add(obj);
    }

    public void Clear() => mObjects.Clear();
}
