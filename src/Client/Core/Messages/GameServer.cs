using System.Net.Sockets;

namespace Common;

/// <summary>The connection to the game server. Whenever it ends, <see cref="TEventType.GatewayDisconnect"/> is fired.</summary>
public static class GameServer
{
    static NetConnector? netConnector;

    // Parameters of the last connection attempt
    static string lastAddress = "";
    static int lastPort;
    static Action<SocketError>? lastCallback;

    /// <summary>Raised for successful connections only, before the callback of the attempt.</summary>
    public static event Action<SocketError>? OnConnectResultEvent;

    public static bool IsConnected => netConnector?.IsConnected == true;

    /// <summary>Address and port of the last connection attempt.</summary>
    public static string SocketAddress => $"{lastAddress}:{lastPort}";

    public static void Init()
    {
        netConnector = NetMgr.CreateConnector("GSConnector");
        netConnector.RegisterConnectResult(OnConnectResult);
        netConnector.RegisterDisconnected(OnDisconnect);
    }

    /// <summary>Connects, and calls back later. Returns false if this failed immediately; the callback has then been called.</summary>
    public static bool DoConnect(string address, int port, Action<SocketError>? callback)
    {
        var connector = netConnector ?? throw new InvalidOperationException("Call GameServer.Init first.");
        lastAddress = address;
        lastPort = port;
        lastCallback = callback;
        bool started = connector.ConnectToServer(address, port);
        Log.Warning($"发起服务器链接, addr = {address}, port = {port}");
        return started;
    }

    public static void Disconnect() => netConnector?.DisconnectFromServer();

    /// <summary>Checks the state of the socket itself.</summary>
    /// <param name="disconn">Whether to close the connection if the check fails.</param>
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
