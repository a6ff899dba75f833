/// <summary>Broadcasts the link that the program was started with ("" if none), and every link received while it is running.</summary>
public static class ProcessDeepLinkMgr
{
    public static event Action<string>? OnDeepLinkActivatedBroadcast;

    /// <summary>Starts the broadcasts. The start link is sent immediately, so only existing listeners receive it.</summary>
    public static void Init()
    {
        App.LinkOpened -= OnDeepLinkActivated;
        App.LinkOpened += OnDeepLinkActivated;
        OnDeepLinkActivated(App.StartLink);
    }

    /// <summary>Links are untrusted: if a listener throws, the exception is logged and the other listeners are still called.</summary>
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
