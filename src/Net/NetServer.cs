using System.Net;
using System.Net.Sockets;
using Crypto;
using Helper;

namespace Net.Common;

/// <summary>Listens on one port, exchanges keys with each client and hands the connections to its handler.</summary>
public abstract class NetServer : IServer
{
    private protected NetServer(IHandlerServer handler, IPAddress address, int port, string? rsaKey)
    {
        RsaKey = string.IsNullOrEmpty(rsaKey) ? DefaultRsaKey : rsaKey;
        if (RsaKey == "" || !Rsa.CheckIsKey(RsaKey))
            throw new ArgumentException("RasKey error: not a private RSA key");

        Handler = handler;
        EndPoint = new IPEndPoint(address, port);
    }

    /// <summary>The private key for servers that are created without one. It must be configured; there is no built-in key.</summary>
    public static string DefaultRsaKey { get; set; } = Environment.GetEnvironmentVariable("SKELN_RSA_PRIVATE_KEY") ?? "";

    public IHandlerServer Handler { get; }
    public IPack Pack { get; private set; } = new CPack();
    public byte CCCFlag { get; private set; } = NetHelper.CCC_All;
    public Socket? Socket { get; private set; }
    public bool Running => Socket != null;

    /// <summary>The address it listens on. If port 0 was requested, this holds the actual port after the start.</summary>
    public IPEndPoint EndPoint { get; private set; }

    private protected string RsaKey { get; }

    public void SetPack(IPack pack)
    {
        if (Running)
            Log.Error("Please set before start.");
        else
            Pack = pack;
    }

    public void Start() => Start(1024);

    /// <summary>Throws if the port is taken. Does nothing if the server is already running.</summary>
    public void Start(int backlog, byte cccflag = NetHelper.CCC_All)
    {
        if (Running) return;

        var socket = CreateSocket(EndPoint.AddressFamily);
        try
        {
            socket.Bind(EndPoint);
            if (socket.SocketType == SocketType.Stream) socket.Listen(backlog);
        }
        catch
        {
            socket.Dispose();
            throw;
        }

        Socket = socket;
        CCCFlag = cccflag;
        EndPoint = (IPEndPoint)socket.LocalEndPoint!;
        NetHelper.StartThread($"Net server {EndPoint.Port}", () => Serve(socket));
        Log.Info($"NetServer Start {EndPoint.Address}:{EndPoint.Port},backlog:{backlog}");
    }

    /// <summary>Also closes all connections.</summary>
    public void Stop()
    {
        if (Socket is not { } socket) return;

        Socket = null;
        Handler.Close();
        socket.Dispose();
    }

    private protected abstract Socket CreateSocket(AddressFamily family);

    /// <summary>Runs on a thread of its own until the socket is closed.</summary>
    private protected abstract void Serve(Socket socket);
}
