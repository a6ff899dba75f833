namespace Plorn;

/// <summary>Lets the platform's modules run code on the main thread, using the game's own queue.</summary>
public static class ThreadManager
{
    public static void RunInMainThread(Action? action) => ThreadMgr.RunInMainThread(action);
}
