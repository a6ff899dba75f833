namespace Skeln;

/// <summary>Owns the only connector. The names passed to its methods are ignored.</summary>
public static class NetMgr
{
    /// <summary>Longest delay in seconds, so that messages still arrive if the player taps continuously.</summary>
    const float MaxSilence = .3f;

    /// <summary>Limits the seconds that a slow frame adds to the delay. Otherwise messages could arrive in the middle of a click.</summary>
    const float MaxFrameTime = .1f;

    static NetConnector? netConnector;
    static float silence;

    public static void Init()
    {
        App.Quitting -= DestroyConnectorAll;
        App.Quitting += DestroyConnectorAll;
    }

    /// <summary>
    /// Must be called once per frame. While the player is tapping, messages wait until the click is complete. They might refresh the list
    /// under the finger, so that the click would be lost or buy the wrong item.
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
