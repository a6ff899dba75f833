namespace GameEngine;

/// <summary>A re-entrant lock on an object, for code that can't acquire and release it in the same block.</summary>
public sealed class Mutex(object? obj)
{
    public object? getObject() => obj;
    public void lockIt() => Monitor.Enter(obj!);
    public void unlock() => Monitor.Exit(obj!);
    public void destroy() => obj = null;
}

/// <summary>Every form is the same exclusive lock.</summary>
public static class ThreadDefines
{
    public static void KRESH_LOCK_AUTO_MUTEX(Mutex m) => m.lockIt();
    public static void KRESH_LOCK_MUTEX(Mutex m) => m.lockIt();
    public static void KRESH_LOCK_RW_MUTEX_READ(Mutex m) => m.lockIt();
    public static void KRESH_LOCK_RW_MUTEX_WRITE(Mutex m) => m.lockIt();
    public static void KRESH_UNLOCK_MUTEX(Mutex m) => m.unlock();
}
