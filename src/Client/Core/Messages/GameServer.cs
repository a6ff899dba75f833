using System.Net.Sockets;

namespace Common;

/// <summary>The one connection to the game server. Its end, asked for or not, fires <see cref="TEventType.GatewayDisconnect"/>.</summary>
public static class GameServer
{
    static NetConnector? netConnector;

    // The last attempt.
    static string lastAddress = "";
    static int lastPort;
    static Action<SocketError>? lastCallback;

    /// <summary>Hears of successful connections only, before the attempt's own callback does.</summary>
    public static event Action<SocketError>? OnConnectResultEvent;

    public static bool IsConnected => netConnector?.IsConnected == true;

    /// <summary>The address of the last attempt.</summary>
    public static string SocketAddress => $"{lastAddress}:{lastPort}";

    public static void Init()
    {
        netConnector = NetMgr.CreateConnector("GSConnector");
        netConnector.RegisterConnectResult(OnConnectResult);
        netConnector.RegisterDisconnected(OnDisconnect);
    }

    /// <summary>The callback gets the result later. False: the attempt failed at once, and the callback has already been told.</summary>
    public static bool DoConnect(string address, int port, Action<SocketError>? callback)
    {
        var connector = netConnector ?? throw new InvalidOperationException("GameServer.Init must come first.");
        lastAddress = address;
        lastPort = port;
        lastCallback = callback;
        bool started = connector.ConnectToServer(address, port);
        Log.Warning($"发起服务器链接, addr = {address}, port = {port}");
        return started;
    }

    public static void Disconnect() => netConnector?.DisconnectFromServer();

    /// <summary>Tests the socket itself.</summary>
    /// <param name="disconn">Closes the connection if the test fails.</param>
    public static bool CheckConnect(bool disconn = false)
    {
        bool alive = netConnector?.IsConnectedByTest == true;
        if (disconn && !alive) Disconnect();
        return alive;
    }

    public static void Send(ReadOnlySpan<byte> msgBytes, uint msgID) => netConnector?.SendToServer(msgID, msgBytes);

    static void OnConnectResult(SocketError errorInfo)
    {
        if (errorInfo == SocketError.Success) OnConnectResultEvent?.Invoke(errorInfo);
        lastCallback?.Invoke(errorInfo);
    }

    static void OnDisconnect(SocketError errorInfo) => EventMgr.FireEvent(TEventType.GatewayDisconnect, errorInfo);
}
