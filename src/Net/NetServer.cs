using System.Net;
using System.Net.Sockets;
using Crypto;
using Helper;

namespace Net.Common;

/// <summary>Listens on one port, exchanges keys with whoever comes and hands the connections to its handler.</summary>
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

    /// <summary>The private key of servers that are given none. A setting; there is no built-in one.</summary>
    public static string DefaultRsaKey { get; set; } = Environment.GetEnvironmentVariable("SKELN_RSA_PRIVATE_KEY") ?? "";

    public IHandlerServer Handler { get; }
    public IPack Pack { get; private set; } = new CPack();
    public byte CCCFlag { get; private set; } = NetHelper.CCC_All;
    public Socket? Socket { get; private set; }
    public bool Running => Socket != null;

    /// <summary>Where it listens. If port 0 was asked for, the real port stands here after the start.</summary>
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

    /// <summary>Throws when the port is taken. A second start does nothing.</summary>
    public void Start(int backlog, byte cccflag = NetHelper.CCC_All)
    {
        if (Running) return;

        var socket = NewSocket(EndPoint.AddressFamily);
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

    /// <summary>Closes every connection too.</summary>
    public void Stop()
    {
        if (Socket is not { } socket) return;

        Socket = null;
        Handler.Close();
        socket.Dispose();
    }

    private protected abstract Socket NewSocket(AddressFamily family);

    /// <summary>Runs on a thread of its own until the socket is closed.</summary>
    private protected abstract void Serve(Socket socket);
}
