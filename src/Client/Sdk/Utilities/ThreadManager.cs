namespace Plorn;

/// <summary>How the platform's modules get back to the main thread: through the game's one queue.</summary>
public static class ThreadManager
{
    public static void RunInMainThread(Action? action) => ThreadMgr.RunInMainThread(action);
}
