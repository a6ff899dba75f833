namespace UI;

/// <summary>Keeps returned objects, last in first out. It doesn't create any: if it is empty, the caller has to.</summary>
public sealed class ObjectPool<T>(int count = 0)
{
    readonly Stack<T> poolObjects = new(count);

    public int Count => poolObjects.Count;

    public T? Get() => poolObjects.TryPop(out var idle) ? idle : default;
    public void Release(T obj) => poolObjects.Push(obj);
    public void Clear() => poolObjects.Clear();
}
