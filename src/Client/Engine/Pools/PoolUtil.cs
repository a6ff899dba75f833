namespace GameEngine;

/// <summary>Keeps returned objects for reuse, in a pool for each exact type.</summary>
public sealed class PoolUtil : Singleton<PoolUtil>
{
    readonly Dictionary<Type, Pool> pools = [];

    public void NewObj<T>(int count) where T : class, IPoolObject, new() => poolOf<T>().New(count);

    public T Spwan<T>() where T : class, IPoolObject, new() => (T)poolOf<T>().SpwanObj();

    /// <summary>Returns the object to its pool and clears the caller's reference. Has no effect if there is no pool for its type.</summary>
    public void UnSpwan<T>(ref T? obj) where T : class, IPoolObject
    {
        if (obj == null || !pools.TryGetValue(obj.GetType(), out var pool)) return;

        pool.UnSpwanObj(obj);
        obj = null;
    }

    public void Log()
    {
        foreach (var pool in pools.Values) pool.Log();
    }

    internal static T take<T>() where T : class, IPoolObject, new() => getSingletonPtr().Spwan<T>();

    internal static void returnToPool(IPoolObject? obj) => getSingletonPtr().UnSpwan(ref obj);

    internal static void returnAllToPool<T>(List<T> objects) where T : class, IPoolObject
    {
        foreach (var obj in objects) returnToPool(obj);
        objects.Clear();
    }

    Pool poolOf<T>() where T : class, IPoolObject, new() => pools.GetOrAdd(typeof(T), static type => new Pool(type));
}

/// <summary>The idle objects of one type; the last one returned is handed out first.</summary>
public sealed class Pool(Type type)
{
    readonly Stack<IPoolObject> idleObjects = new(4);

    public Pool(IPoolObject sample) : this(sample.GetType()) { }

    public void New(int count)
    {
        lock (idleObjects)
            for (int i = 0; i < count; i++) idleObjects.Push(make());
    }

    public IPoolObject SpwanObj()
    {
        lock (idleObjects) return idleObjects.TryPop(out var idle) ? idle : make();
    }

    public void UnSpwanObj(IPoolObject obj)
    {
        // Free the object before adding it, since free() may take another object from this pool.
        obj.free();
        lock (idleObjects) idleObjects.Push(obj);
    }

    public void Clear()
    {
        lock (idleObjects) idleObjects.Clear();
    }

    public void Log() => LogManager.write($"Type:{type.FullName} unactiveCount:{idleObjects.Count}");

    IPoolObject make() => (IPoolObject)Activator.CreateInstance(type)!;
}
