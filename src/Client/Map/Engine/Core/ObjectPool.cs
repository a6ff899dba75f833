namespace Skeln.Map;

/// <summary>
/// What was given back last is handed out first. It makes some ahead and has room for all of them, so that it soon makes no garbage.
/// </summary>
public sealed class ObjectPool<T>(int capacity, Func<T> creator, Action<T>? deconstructor = null) where T : class
{
    readonly List<T> mObjects = new(capacity);
    int mMade;

    public IReadOnlyList<T> objects => mObjects;

    public T Require()
    {
        if (mObjects is not [.., var last])
        {
            int ahead = mMade / 8;
            mMade += ahead + 1;
            mObjects.EnsureCapacity(mMade);
            while (ahead-- > 0) mObjects.Add(creator());
            return creator();
        }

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
