using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Helper;
using Net.Common;
using Net.Tcp.Common;

namespace Net.Tcp.Server;

public sealed class TCPServerHandler : ServerHandler;

/// <summary>Listens on all IPv4 addresses unless one is given. An empty key stands for the default one.</summary>
public sealed class TCPServer(IHandlerServer handler, IPAddress address, int port, string? rsaKey)
    : NetServer(handler, address, port, rsaKey)
{
    const int HandshakeMilliseconds = 10_000;

    /// <summary>
    /// How many connections may be exchanging keys at once, as each blocks a thread. At the limit, a new one replaces the oldest.
    /// </summary>
    const int MaxPendingHandshakes = 200;

    /// <summary>The sockets that are still exchanging keys, with their time of arrival.</summary>
    readonly ConcurrentDictionary<Socket, long> pendingHandshakes = [];

    public static TCPServer Create(IHandlerServer handler, int listenPort, string? rsaKey) =>
        new(handler, IPAddress.Any, listenPort, rsaKey);

    public static TCPServer Create(IHandlerServer handler, IPAddress localIPAddress, int listenPort, string? rsaKey) =>
        new(handler, localIPAddress, listenPort, rsaKey);

    public static TCPServer Create<T>(int listenPort, string? rsaKey) where T : IHandlerMessage, new() =>
        Create<T>(IPAddress.Any, listenPort, rsaKey);

    public static TCPServer Create<T>(IPAddress localIPAddress, int listenPort, string? rsaKey) where T : IHandlerMessage, new() =>
        new(new TCPServerHandler().H<T>(), localIPAddress, listenPort, rsaKey);

    private protected override Socket CreateSocket(AddressFamily family) => new(family, SocketType.Stream, ProtocolType.Tcp);

    private protected override void Serve(Socket listener)
    {
        while (Socket == listener)
        {
            try
            {
                var socket = listener.Accept();
                if (pendingHandshakes.Count >= MaxPendingHandshakes) DropOldest();
                pendingHandshakes[socket] = Environment.TickCount64;
                NetHelper.StartThread($"Net accept {EndPoint.Port}", () => Admit(socket));
            }
            catch (Exception error) when (NetHelper.IsLinkFailure(error))
            {
                if (Socket != listener) break;

                // Possibly too many open files. Retrying at once would only flood the log.
                Log.Error($"NetServer accept failed: {error.Message}");
                Thread.Sleep(100);
            }
        }

        foreach (var socket in pendingHandshakes.Keys) socket.Dispose();
    }

    void DropOldest()
    {
        var oldest = pendingHandshakes.MinBy(each => each.Value).Key;
        pendingHandshakes.TryRemove(oldest, out _);
        oldest.Dispose();
    }

    void Admit(Socket socket)
    {
        bool served = false;
        try
        {
            var peer = (IPEndPoint)socket.RemoteEndPoint!;
            Log.Info($"NetServer ProcessAccept {peer.Address}:{peer.Port}");
            byte[] key = Handshake.AsServer(socket, RsaKey, HandshakeMilliseconds);
            served = Handler.HandleAcceptConnected((handler, close) =>
                new TCPConnection(socket, peer, key, Pack, CCCFlag, handler, close)) != null;
        }
        catch (Exception error) when (NetHelper.IsLinkFailure(error))
        {
            if (Running) Log.Warning($"NetServer key exchange failed: {error.Message}");
        }

        pendingHandshakes.TryRemove(socket, out _);
        if (!served) socket.Dispose();
    }
}
