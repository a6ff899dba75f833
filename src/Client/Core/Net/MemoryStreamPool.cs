namespace Skeln;

/// <summary>A thread-safe pool of memory streams.</summary>
public static class MemoryStreamPool
{
    static readonly Queue<PooledMemoryStream> poolQueue = [];

    public static PooledMemoryStream Get()
    {
        lock (poolQueue)
        {
            if (!poolQueue.TryDequeue(out var stream)) return new PooledMemoryStream();

            stream.IsIdle = false;
            return stream;
        }
    }

    /// <summary>Clears the stream and returns it to the pool, unless it is already there.</summary>
    public static void Release(PooledMemoryStream ms)
    {
        lock (poolQueue)
        {
            if (ms.IsIdle) return;

            ms.SetLength(0);
            ms.IsIdle = true;
            poolQueue.Enqueue(ms);
        }
    }
}

/// <summary>Remains usable after a reader or writer has closed it, until <see cref="MemoryStreamPool.Release"/> is called.</summary>
public sealed class PooledMemoryStream : MemoryStream
{
    public bool IsIdle { get; internal set; }

    public override void Close() => Flush();
}
