using System.Net;
using System.Net.Sockets;
using System.Xml;
using Helper;
using Net.Common;
using Net.Tcp.Client;
using Net.Tcp.Common;

namespace Skeln;

/// <summary>
/// The connection to the game server. Its events come on the main thread; what it receives goes to <see cref="NetMsgMgr"/>.
/// </summary>
public sealed class NetConnector : IHandlerMessage
{
    const int TimeoutSeconds = 10;

    volatile IConnection? connection;

    /// <summary>The search for the address of a name, before an attempt can start.</summary>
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

    /// <summary>Asks the socket itself, which may know of the end before the receive thread does.</summary>
    public bool IsConnectedByTest =>
        connection is { } open && (open is not TCPConnection tcp || NetUtils.IsSocketConnected(tcp.Socket));

    public static NetConnector Create(string name) => new(name);

    /// <summary>Hears <see cref="SocketError.Success"/> or <see cref="SocketError.NotConnected"/>.</summary>
    public void RegisterConnectResult(Action<SocketError> fun) => OnConnectResult += fun;

    /// <summary>Hears <see cref="SocketError.Disconnecting"/>, even when this side has closed.</summary>
    public void RegisterDisconnected(Action<SocketError> fun) => OnDisconnected += fun;

    /// <summary>
    /// Starts an attempt with the entrance's key. One that can't even start reports its failure before this returns false.
    /// </summary>
    public bool ConnectToServer(string address, int port)
    {
        // In this order: closing clears the flag, and a quick failure on another thread must find it set.
        NC.Close();
        IsConnecting = true;
        search = null;
        if (IPAddress.TryParse(address, out _)) return Start(address, port);

        Search(address, port);
        return true;
    }

    /// <summary>Ends the connection, or gives up an attempt that is under way, without a result.</summary>
    public void DisconnectFromServer()
    {
        D.Log("[NetConnector] DisconnectFromServer...");
        search = null;
        NC.Close();
        Forget();
    }

    /// <summary>Sends a whole frame body, which begins with its id. Without a connection it is dropped.</summary>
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

    /// <summary>Puts the id in front first.</summary>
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
        Forget();
        D.Log("[NetConnector] HandleDisconnected IsMainThread:{0}", ThreadMgr.IsMainThread());
        ThreadMgr.RunInMainThread(() =>
        {
            // What came before the end may say why, and a slow frame leaves some of it waiting.
            while (NetMsgMgr.GetMsgQueueSize() > 0) NetMsgMgr.Update();
            OnDisconnected?.Invoke(SocketError.Disconnecting);
        });
    }

    void IHandlerMessage.HandleClose()
    {
        // The result has been posted by now, and the main thread may have answered it with a new attempt.
        if (!NC.Running) Forget();
        D.Log("[NetConnector] HandleClose Thread:{0}", Environment.CurrentManagedThreadId);
    }

    /// <summary>Looks the name up in the background, since half a minute may pass until one of its addresses answers.</summary>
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
            // Another attempt has begun meanwhile, or this one was given up.
            if (search != own) return;

            if (found == null)
                Refuse(name, port, "unknown address");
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
            Refuse(address, port, error.Message);
            return false;
        }
    }

    void Refuse(string address, int port, string reason)
    {
        IsConnecting = false;
        OnConnectResult?.Invoke(SocketError.NotConnected);
        BILogInfo.UpdateFTEStageParameter($" connect to server fail address:{address}, port:{port}, error{reason}");
        D.Warning("发起服务器连接失败, Exception: {0}", reason);
    }

    void Forget()
    {
        IsConnecting = false;
        connection = null;
    }
}
