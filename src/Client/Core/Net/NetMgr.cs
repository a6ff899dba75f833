namespace Skeln;

/// <summary>Owns the one connector; the names that callers give tell nothing apart.</summary>
public static class NetMgr
{
    /// <summary>In seconds. Even a player who taps without a pause hears the server.</summary>
    const float LongestSilence = .3f;

    /// <summary>In seconds. A longer one counts no more, or a slow computer would hear the server in the middle of a click.</summary>
    const float LongestFrame = .1f;

    static NetConnector? netConnector;
    static float silence;

    public static void Init()
    {
        App.Quitting -= DestroyConnectorAll;
        App.Quitting += DestroyConnectorAll;
    }

    /// <summary>
    /// To be called once a frame. What arrives while a finger taps waits until that has clicked: it may fill the list anew that lies under
    /// it, and then the click would be lost, or buy something else.
    /// </summary>
    public static void Update()
    {
        if (UIInput.IsTapping && silence < LongestSilence)
        {
            silence += Math.Min(Clock.RealDelta, LongestFrame);
            return;
        }

        silence = 0;
        NetMsgMgr.Update();
    }

    /// <summary>Replaces the connector that there is.</summary>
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
