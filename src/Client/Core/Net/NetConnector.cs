using System.Net;
using System.Net.Sockets;
using System.Xml;
using Helper;
using Net.Common;
using Net.Tcp.Client;
using Net.Tcp.Common;

namespace Skeln;

/// <summary>
/// The connection to the game server. Its events are raised on the main thread; received messages are passed to <see cref="NetMsgMgr"/>.
/// </summary>
public sealed class NetConnector : IHandlerMessage
{
    const int TimeoutSeconds = 10;

    volatile IConnection? connection;

    /// <summary>Identifies the DNS lookup of the latest attempt. The results of all others are ignored.</summary>
    object? search;

    NetConnector(string name)
    {
        Name = name;
        NC = TCPClient.Create(this);
        NC.SetPack(new SkelnPack());
    }

    event Action<SocketError>? OnConnectResult;
    event Action<SocketError>? OnDisconnected;

    public string Name { get; }
    public TCPClient NC { get; }
    public bool IsConnecting { get; private set; }
    public bool IsConnected => connection != null;

    /// <summary>Checks the socket itself, which may detect the end of the connection before the receiving thread does.</summary>
    public bool IsConnectedByTest =>
        connection is { } open && (open is not TCPConnection tcp || NetUtils.IsSocketConnected(tcp.Socket));

    public static NetConnector Create(string name) => new(name);

    /// <summary>The callback gets <see cref="SocketError.Success"/> or <see cref="SocketError.NotConnected"/>.</summary>
    public void RegisterConnectResult(Action<SocketError> fun) => OnConnectResult += fun;

    /// <summary>The callback gets <see cref="SocketError.Disconnecting"/>, even if this side has closed the connection.</summary>
    public void RegisterDisconnected(Action<SocketError> fun) => OnDisconnected += fun;

    /// <summary>
    /// Starts to connect with the key from the entrance service. If that fails immediately, reports the failure and returns false.
    /// </summary>
    public bool ConnectToServer(string address, int port)
    {
        // Closing clears the flag, and another thread may report a failure right after the start. So set it in between.
        NC.Close();
        IsConnecting = true;
        search = null;
        if (IPAddress.TryParse(address, out _)) return Start(address, port);

        Search(address, port);
        return true;
    }

    /// <summary>Closes the connection. An attempt in progress is cancelled without reporting a result.</summary>
    public void DisconnectFromServer()
    {
        D.Log("[NetConnector] DisconnectFromServer...");
        search = null;
        NC.Close();
        ClearConnection();
    }

    /// <summary>Sends a complete frame body, including the id. It is dropped if there is no connection.</summary>
    public bool SendToServer(uint msgNo, ReadOnlySpan<byte> data)
    {
        if (connection is not { } open)
        {
            D.Warning("Socket.Send 失败，没有连接服务器. msgNo = {0}", msgNo);
            return false;
        }

        open.Send(data);
        return true;
    }

    /// <summary>Adds the id before sending the data.</summary>
    public bool SendToServerRaw(uint msgNo, ReadOnlySpan<byte> data = default) => SendToServer(msgNo, NetMsgData.MakeByte(msgNo, data));

    void IHandlerMessage.HandleInitialize(IConnection conn) => connection = conn;

    void IHandlerMessage.HandleConnected(bool success)
    {
        IsConnecting = false;
        D.Log("[NetConnector] HandleConnected {0}", success);
        ThreadMgr.RunInMainThread(() => OnConnectResult?.Invoke(success ? SocketError.Success : SocketError.NotConnected));
    }

    void IHandlerMessage.Handle(byte[] message) => NetMsgMgr.AddMsg(NetMsgData.FromByte(message));

    void IHandlerMessage.HandleDisconnected()
    {
        ClearConnection();
        D.Log("[NetConnector] HandleDisconnected IsMainThread:{0}", ThreadMgr.IsMainThread());
        ThreadMgr.RunInMainThread(() =>
        {
            // Messages received before the disconnect may explain it, and some may still be waiting after a slow frame.
            while (NetMsgMgr.GetMsgQueueSize() > 0) NetMsgMgr.Update();
            OnDisconnected?.Invoke(SocketError.Disconnecting);
        });
    }

    void IHandlerMessage.HandleClose()
    {
        // The result has already been reported, so the main thread may have started a new attempt.
        if (!NC.Running) ClearConnection();
        D.Log("[NetConnector] HandleClose Thread:{0}", Environment.CurrentManagedThreadId);
    }

    /// <summary>Resolves the host name in the background, then connects.</summary>
    void Search(string name, int port)
    {
        object own = new();
        search = own;
        Task.Run(() =>
        {
            var found = NetHelper.ParseIpAddressV6(name, port);
            ThreadMgr.RunInMainThread(() => Continue(found));
        });

        void Continue(IPAddress? found)
        {
            // This attempt has been cancelled or replaced by another one.
            if (search != own) return;

            if (found == null)
                HandleConnectFailure(name, port, "unknown address");
            else
                Start($"{found}", port);
        }
    }

    bool Start(string address, int port)
    {
        try
        {
            NC.Connect(address, port, Entrance.GetEntranceInfo(EntranceKey.rsaPK), TimeoutSeconds);
            return true;
        }
        catch (Exception error) when (error is ArgumentException or SocketException or XmlException)
        {
            HandleConnectFailure(address, port, error.Message);
            return false;
        }
    }

    void HandleConnectFailure(string address, int port, string reason)
    {
        IsConnecting = false;
        OnConnectResult?.Invoke(SocketError.NotConnected);
        BILogInfo.UpdateFTEStageParameter($" connect to server fail address:{address}, port:{port}, error{reason}");
        D.Warning("发起服务器连接失败, Exception: {0}", reason);
    }

    void ClearConnection()
    {
        IsConnecting = false;
        connection = null;
    }
}
