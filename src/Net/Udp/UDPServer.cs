/*
 * Runs many sessions over one datagram socket, told apart by the peer's address and port. Serve
 * alternates between updating the sessions and taking in one datagram, which Receive passes to the
 * sender's session, creating it if needed. The first message of a session leads to Admit, which
 * answers the key exchange and sets up the connection for the frames that follow. The session
 * table has no lock, so it may only be used on the thread that runs Serve.
 */
using System.Net;
using System.Net.Sockets;
using Helper;
using Net.Common;
using Net.Udp.Common;

namespace Net.Udp.Server;

public sealed class UDPServerHandler : ServerHandler;

/// <summary>One thread serves all sessions. A peer's reset marker ends its previous session.</summary>
public sealed class UDPServer(IHandlerServer handler, IPAddress address, int port, string? rsaKey)
    : NetServer(handler, address, port, rsaKey)
{
    /// <summary>Turned off, because Windows would otherwise report a peer's closed port as an error of the server's own socket.</summary>
    const int ReportConnectionResets = unchecked((int)0x9800000C);

    /// <summary>
    /// IPEndPoint compares by address and port, so the new object from each receive still finds its
    /// session.
    /// </summary>
    readonly Dictionary<IPEndPoint, UDPSession> sessions = [];

    public static UDPServer Create(IHandlerServer handler, int listenPort, string? rsaKey) =>
        new(handler, IPAddress.Any, listenPort, rsaKey);

    public static UDPServer Create(IHandlerServer handler, IPAddress localIPAddress, int listenPort, string? rsaKey) =>
        new(handler, localIPAddress, listenPort, rsaKey);

    public static UDPServer Create<T>(int listenPort, string? rsaKey) where T : IHandlerMessage, new() =>
        Create<T>(IPAddress.Any, listenPort, rsaKey);

    public static UDPServer Create<T>(IPAddress localIPAddress, int listenPort, string? rsaKey) where T : IHandlerMessage, new() =>
        new(new UDPServerHandler().H<T>(), localIPAddress, listenPort, rsaKey);

    /// <summary>Despite its name, it only closes the socket, which ends all connections.</summary>
    public void Restart() => Socket?.Dispose();

    private protected override Socket CreateSocket(AddressFamily family)
    {
        var socket = new Socket(family, SocketType.Dgram, ProtocolType.Udp);
        if (OperatingSystem.IsWindows()) socket.IOControl(ReportConnectionResets, [0], null);
        return socket;
    }

    private protected override void Serve(Socket socket)
    {
        byte[] buffer = new byte[UDPSession.ReceiveBufferSize];
        try
        {
            while (Socket == socket)
            {
                // A step may remove its session during this loop. Dictionary allows removal while
                // it is enumerated, but adding an entry here would make the loop throw.
                foreach (var peer in sessions.Keys) RunStep(peer, session => session.Update());
                // Waits at most 10,000 microseconds, which is 10 ms, so the sessions are updated
                // even when nothing arrives.
                if (!socket.Poll(UDPSession.PollMicroseconds, SelectMode.SelectRead)) continue;

                // ReceiveFrom needs an endpoint of the socket's address family and replaces it
                // with the sender's.
                EndPoint sender = EndPoint;
                int count = socket.ReceiveFrom(buffer, ref sender);
                Receive(socket, (IPEndPoint)sender, buffer.AsMemory(0, count));
            }
        }
        catch (Exception error) when (NetHelper.IsLinkFailure(error))
        {
            if (Running) Log.Warning($"CloseSocket: {error.Message}");
        }

        foreach (var peer in sessions.Keys) RemoveSession(peer);
    }

    void Receive(Socket socket, IPEndPoint peer, ReadOnlyMemory<byte> datagram)
    {
        if (datagram.Span.SequenceEqual(UDPSession.ResetMarker))
        {
            RemoveSession(peer);
            return;
        }

        // An invalid datagram removes only a session that it has just created. An established
        // session survives it.
        bool isNew = !sessions.ContainsKey(peer);
        if (isNew)
        {
            Log.Info($"NetServer ProcessReceive {peer}");
            sessions[peer] = new UDPSession(bytes => socket.SendTo(bytes, peer), (session, offer) => Admit(session, peer, offer));
        }

        RunStep(peer, session =>
        {
            if (!session.Receive(datagram.Span) && isNew) RemoveSession(peer);
        });
    }

    void Admit(UDPSession session, IPEndPoint peer, byte[] offer)
    {
        // The answer is queued before the connection exists, so it precedes any frame. The
        // connection registers itself with the session; without one, IsOver would be true and
        // RunStep would remove the session.
        session.Send(AesKeyIV.Answer(RsaKey, offer, out byte[] key));
        Handler.HandleAcceptConnected((handler, close) => new UDPConnection(session, peer, key, Pack, CCCFlag, handler, close));
    }

    /// <summary>Runs a step of one session. An exception ends only that session.</summary>
    void RunStep(IPEndPoint peer, Action<UDPSession> step)
    {
        // The peer must be in the table, or this throws outside the try block.
        var session = sessions[peer];
        try
        {
            step(session);
            if (!session.IsOver) return;
        }
        catch (Exception error)
        {
            if (Running) Log.Warning($"The session with {peer} failed: {error.Message}");
        }

        RemoveSession(peer);
    }

    void RemoveSession(IPEndPoint peer)
    {
        // The connection is still null if the session ends before its key exchange.
        if (sessions.Remove(peer, out var session)) session.Connection?.Close();
    }
}
