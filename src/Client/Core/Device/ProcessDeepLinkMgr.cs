/// <summary>Passes on the link that started the program, "" if none did, and every link that arrives while it runs.</summary>
public static class ProcessDeepLinkMgr
{
    public static event Action<string>? OnDeepLinkActivatedBroadcast;

    /// <summary>Begins to pass links on. The start link comes at once, so only those who listen already hear it.</summary>
    public static void Init()
    {
        App.LinkOpened -= OnDeepLinkActivated;
        App.LinkOpened += OnDeepLinkActivated;
        OnDeepLinkActivated(App.StartLink);
    }

    /// <summary>Links come from outside: a listener that chokes on one is logged, and the others still hear it.</summary>
    public static void OnDeepLinkActivated(string? url)
    {
        Log.Info($"OnDeepLinkActivated: {url}");
        foreach (var listener in Delegate.EnumerateInvocationList(OnDeepLinkActivatedBroadcast))
        {
            try
            {
                listener(url ?? "");
            }
            catch (Exception e)
            {
                Log.Error(e);
            }
        }
    }
}
