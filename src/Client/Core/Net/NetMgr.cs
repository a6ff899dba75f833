namespace Skeln;

/// <summary>Owns the only connector. All methods use it, regardless of the name passed to them.</summary>
public static class NetMgr
{
    /// <summary>Seconds after which messages arrive even if the player is still tapping.</summary>
    const float MaxSilence = .3f;

    /// <summary>Maximum seconds that a frame counts towards the delay. Otherwise, messages could arrive in the middle of a click.</summary>
    const float MaxFrameTime = .1f;

    static NetConnector? netConnector;
    static float silence;

    public static void Init()
    {
        App.Quitting -= DestroyConnectorAll;
        App.Quitting += DestroyConnectorAll;
    }

    /// <summary>
    /// Must be called once per frame. While the player is tapping, messages briefly wait for the end of the click. They might refresh the
    /// list under the finger, so that the click would be lost or buy the wrong item.
    /// </summary>
    public static void Update()
    {
        if (UIInput.IsTapping && silence < MaxSilence)
        {
            silence += Math.Min(Clock.RealDelta, MaxFrameTime);
            return;
        }

        silence = 0;
        NetMsgMgr.Update();
    }

    /// <summary>Replaces the existing connector.</summary>
    public static NetConnector CreateConnector(string name)
    {
        DestroyConnectorAll();
        return netConnector = NetConnector.Create(name);
    }

    public static NetConnector? GetConnector(string name) => netConnector;

    public static void DestroyConnector(string name) => DestroyConnectorAll();

    public static void DestroyConnectorAll()
    {
        var connector = netConnector;
        netConnector = null;
        connector?.DisconnectFromServer();
    }
}
