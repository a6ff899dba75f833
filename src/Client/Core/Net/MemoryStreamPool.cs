namespace Skeln;

/// <summary>Streams to use again, from any thread.</summary>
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

    /// <summary>Empties the stream. A second release does nothing.</summary>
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

/// <summary>Stays usable when a reader or writer closes it; only <see cref="MemoryStreamPool.Release"/> gives it back.</summary>
public sealed class PooledMemoryStream : MemoryStream
{
    public bool IsIdle { get; internal set; }

    public override void Close() => Flush();
}
