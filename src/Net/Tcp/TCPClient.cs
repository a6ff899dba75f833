using System.Net;
using System.Net.Sockets;
using Helper;
using Net.Common;
using Net.Tcp.Common;

namespace Net.Tcp.Client;

/// <summary>Talks to a server over TCP.</summary>
public sealed class TCPClient(IHandlerMessage handler) : NetClient(handler)
{
    public static TCPClient Create(IHandlerMessage handler) => new(handler);

    public static TCPClient Create<T>() where T : IHandlerMessage, new() => new(new T());

    private protected override IPAddress? Resolve(string addr, int port) => NetHelper.ParseIpAddressV6(addr, port);

    private protected override Socket CreateSocket(AddressFamily family) => new(family, SocketType.Stream, ProtocolType.Tcp);

    private protected override void Begin(Attempt attempt, bool async, int milliseconds)
    {
        try
        {
            if (!async) Reach(attempt, milliseconds);
        }
        catch
        {
            End(attempt);
            throw;
        }

        Traffic.Begin();
        NetHelper.StartThread($"Net connect {attempt.Server.Port}", () =>
        {
            try
            {
                if (async) Reach(attempt, milliseconds);
                byte[] key = Handshake.AsClient(attempt.Socket, attempt.RsaPub, milliseconds);
                Establish(
                    attempt, (handler, close) => new TCPConnection(attempt.Socket, attempt.Server, key, Pack, CCCFlag, handler, close));
            }
            catch (Exception error) when (NetHelper.IsLinkFailure(error))
            {
                Fail(attempt, error);
            }

            Traffic.End();
        });
    }

    static void Reach(Attempt attempt, int milliseconds)
    {
        NetHelper.Dial(attempt.Socket, attempt.Server, milliseconds);
        Log.Info("NetClient Connect OK");
        attempt.Semaphore.Release();
    }
}
