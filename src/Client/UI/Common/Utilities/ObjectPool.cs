namespace UI;

/// <summary>Holds what is given back, last in first out. It makes nothing: when it is empty the caller does.</summary>
public sealed class ObjectPool<T>(int count = 0)
{
    readonly Stack<T> poolObjects = new(count);

    public int Count => poolObjects.Count;

    public T? Get() => poolObjects.TryPop(out var idle) ? idle : default;
    public void Release(T obj) => poolObjects.Push(obj);
    public void Clear() => poolObjects.Clear();
}
