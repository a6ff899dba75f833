using System.Collections.Concurrent;
using Platform;

namespace Skeln;

/// <summary>Runs actions from other threads on the main thread. Can also manage worker threads, but the game starts none here.</summary>
public static class ThreadMgr
{
    static readonly ConcurrentQueue<Action?> mMainFunList = [];
    static readonly Dictionary<int, Thread> mThreadMap = [];
    static volatile int mMainThreadId = Environment.CurrentManagedThreadId;

    /// <summary>Makes the calling thread the main thread.</summary>
    public static void Init() => mMainThreadId = Environment.CurrentManagedThreadId;

    /// <summary>May be called on any thread.</summary>
    public static bool IsMainThread() => Environment.CurrentManagedThreadId == mMainThreadId;

    /// <summary>Queues an action for the next <see cref="FixedUpdate"/>. May be called on any thread.</summary>
    public static void RunInMainThread(Action? fun) => mMainFunList.Enqueue(fun);

    /// <summary>
    /// Called once per frame. Runs all queued actions, including those that they queue. If one throws, the rest waits for the next frame.
    /// </summary>
    public static void FixedUpdate()
    {
        foreach (var (id, thread) in mThreadMap)
        {
            if (!thread.IsAlive)
                mThreadMap.Remove(id);
        }

        while (mMainFunList.TryDequeue(out var action)) action?.Invoke();
    }

    /// <summary>
    /// Starts a worker and returns its id, or 0 if it can't be started. Workers never keep the process alive, whatever is passed for
    /// <paramref name="isBackground"/>.
    /// </summary>
    public static int OpenThread(Action threadFun, bool isBackground = true)
    {
        try
        {
            var thread = new Thread(() => Work(threadFun)) { IsBackground = true };
            thread.Start();
            mThreadMap[thread.ManagedThreadId] = thread;
            return thread.ManagedThreadId;
        }
        catch (Exception e) when (e is OutOfMemoryException or ThreadStartException)
        {
            Log.Warning($"线程创建失败，error = {e.Message}, fun = {threadFun}");
            return 0;
        }
    }

    /// <summary>Ends the worker the next time it waits or sleeps.</summary>
    public static void CloseThread(int threadId)
    {
        if (mThreadMap.Remove(threadId, out var thread)) thread.Interrupt();
    }

    public static void CloseThreadAll()
    {
        foreach (var thread in mThreadMap.Values) thread.Interrupt();
        mThreadMap.Clear();
    }

    /// <summary>Drops the queued actions of one world, so that they don't run in the next.</summary>
    internal static void Clear() => mMainFunList.Clear();

    static void Work(Action work)
    {
        try
        {
            work();
        }
        catch (ThreadInterruptedException)
        {
            // The thread was closed.
        }
        catch (Exception e)
        {
            Log.Error(e);
        }
    }
}
