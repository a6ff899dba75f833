using System.Net;
using System.Net.Sockets;
using Helper;
using Net.Common;
using Net.Udp.Common;

namespace Net.Udp.Client;

/// <summary>
/// Connects to a server over UDP. Connecting only blocks while the name is looked up, and has no timeout, whatever the caller passes.
/// </summary>
public sealed class UDPClient(IHandlerMessage handler) : NetClient(handler)
{
    public static UDPClient Create(IHandlerMessage handler) => new(handler);

    public static UDPClient Create<T>() where T : IHandlerMessage, new() => new(new T());

    private protected override IPAddress? Resolve(string addr, int port) => NetHelper.ParseIpAddressV6(addr);

    private protected override Socket CreateSocket(AddressFamily family) => new(family, SocketType.Dgram, ProtocolType.Udp);

    private protected override void Begin(Attempt attempt, bool async, int milliseconds) =>
        NetHelper.StartThread($"Net pump {attempt.Server.Port}", () =>
        {
            try
            {
                Pump(attempt, Open(attempt));
            }
            catch (Exception error) when (NetHelper.IsLinkFailure(error))
            {
                Fail(attempt, error);
            }
        });

    UDPSession Open(Attempt attempt)
    {
        attempt.Socket.Connect(attempt.Server);
        attempt.Semaphore.Release();
        attempt.Socket.Send(UDPSession.ResetMarker);

        byte[] offer = AesKeyIV.Offer(attempt.RsaPub, out byte[] clientKey);
        var opened = new UDPSession(datagram => attempt.Socket.Send(datagram), (session, answer) =>
        {
            byte[] key = AesKeyIV.Accept(clientKey, answer);
            Establish(attempt, (handler, close) => new UDPConnection(session, attempt.Server, key, Pack, CCCFlag, handler, close));
        });
        opened.Send(offer);
        return opened;
    }

    void Pump(Attempt attempt, UDPSession session)
    {
        byte[] buffer = new byte[UDPSession.ReceiveBufferSize];
        while (IsCurrent(attempt))
        {
            session.Update();
            if (attempt.Socket.Poll(UDPSession.PollMicroseconds, SelectMode.SelectRead))
                session.Receive(buffer.AsSpan(0, attempt.Socket.Receive(buffer)));
        }
    }
}
