using System.Buffers;
using System.Net;
using System.Net.Sockets;
using Helper;
using Net.Common;

namespace Net.Tcp.Common;

/// <summary>Sends and receives frames over a TCP socket after the key exchange. Receiving runs on a thread of its own.</summary>
public sealed class TCPConnection : Connection
{
    /// <summary>If more bytes are waiting, the next send closes the connection, since the peer has probably stopped reading.</summary>
    const int MaxBacklog = 2 * NetHelper.MaxFrameSize;

    const int PollMicroseconds = 50_000;

    readonly Lock sendLock = new();

    // Double buffer: new frames collect in one buffer while the other is being sent.
    ArrayBufferWriter<byte> waiting = new();
    ArrayBufferWriter<byte> outgoing = new();
    bool sending;

    internal TCPConnection(
        Socket socket, IPEndPoint peer, byte[] key, IPack pack, byte cccFlag, IHandlerMessage handler, Action<IConnection> onClose)
        : base(peer, key, pack, cccFlag, handler, onClose) => Socket = socket;

    public Socket Socket { get; }

    public override void Send(ReadOnlySpan<byte> buffer)
    {
        if (!Running) return;

        bool overflows;
        lock (sendLock)
        {
            overflows = waiting.WrittenCount > MaxBacklog;
            if (!overflows)
            {
                WriteFrame(buffer, waiting);
                if (sending) return;
                sending = true;
            }
        }

        if (overflows)
            Close();
        else
            _ = SendWaiting();
    }

    private protected override void StartReceiving() => NetHelper.StartThread($"Net receive {EndPoint.Port}", Receive);

    private protected override void CloseTransport()
    {
        try
        {
            Socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception error) when (NetHelper.IsLinkFailure(error))
        {
            // The connection is down already.
        }

        Socket.Dispose();
    }

    // As long as the socket's send buffer has room, this usually completes synchronously on the sender's thread.
    async Task SendWaiting()
    {
        try
        {
            while (SwapBuffers())
            {
                for (var rest = outgoing.WrittenMemory; !rest.IsEmpty;)
                    rest = rest[await Socket.SendAsync(rest).ConfigureAwait(false)..];
            }
        }
        catch (Exception error) when (NetHelper.IsLinkFailure(error))
        {
            Close();
        }
    }

    bool SwapBuffers()
    {
        lock (sendLock)
        {
            outgoing.ResetWrittenCount();
            (waiting, outgoing) = (outgoing, waiting);
            sending = outgoing.WrittenCount > 0;
            return sending;
        }
    }

    void Receive()
    {
        try
        {
            while (Running)
            {
                // On Linux, blocking in Receive would allocate, since the socket also sends asynchronously.
                if (!Socket.Poll(PollMicroseconds, SelectMode.SelectRead)) continue;

                int count = Socket.Receive(Received.Room);
                if (count == 0) break;

                Received.Advance(count);
                DeliverFrames();
            }
        }
        catch (Exception error) when (NetHelper.IsLinkFailure(error))
        {
            if (Running) Log.Warning($"Lost the connection to {EndPoint}: {error.Message}");
        }

        Close();
    }
}
