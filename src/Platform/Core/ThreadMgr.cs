using System.Collections.Concurrent;
using Platform;

namespace Skeln;

/// <summary>The one way from other threads back to the main thread, and the keeper of short-lived worker threads.</summary>
public static class ThreadMgr
{
    static readonly ConcurrentQueue<Action?> mMainFunList = [];
    static readonly Dictionary<int, Thread> mThreadMap = [];
    static volatile int mMainThreadId = Environment.CurrentManagedThreadId;

    /// <summary>Takes the calling thread as the main thread.</summary>
    public static void Init() => mMainThreadId = Environment.CurrentManagedThreadId;

    /// <summary>Any thread.</summary>
    public static bool IsMainThread() => Environment.CurrentManagedThreadId == mMainThreadId;

    /// <summary>Runs an action in the next <see cref="FixedUpdate"/>, in the order of posting. Any thread may call it.</summary>
    public static void RunInMainThread(Action? fun) => mMainFunList.Enqueue(fun);

    /// <summary>
    /// Once a frame: runs all that was posted, including what these actions post. If one throws, those behind it wait for the next frame.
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
    /// Starts a worker and gives its id, or 0 if it can't be started. No worker keeps the process alive, whatever it asks for.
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

    /// <summary>Ends the worker at its next wait or sleep.</summary>
    public static void CloseThread(int threadId)
    {
        if (mThreadMap.Remove(threadId, out var thread)) thread.Interrupt();
    }

    public static void CloseThreadAll()
    {
        foreach (var thread in mThreadMap.Values) thread.Interrupt();
        mThreadMap.Clear();
    }

    /// <summary>What a world has left undone must not run in the next.</summary>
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
