namespace Skeln;

/// <summary>Owns the one connector; the names that callers give tell nothing apart.</summary>
public static class NetMgr
{
    /// <summary>In seconds. Who taps without a pause hears the server all the same.</summary>
    const float LongestSilence = .3f;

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
        silence += Clock.RealDelta;
        if (UIInput.IsTapping && silence < LongestSilence) return;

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
