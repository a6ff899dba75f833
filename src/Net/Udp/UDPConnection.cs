using System.Buffers;
using System.Net;
using Net.Common;

namespace Net.Udp.Common;

/// <summary>Frames over a session whose keys are exchanged. Nothing tells the peer of a close, and nothing watches an idle one.</summary>
public sealed class UDPConnection : Connection
{
    readonly UDPSession session;
    readonly ArrayBufferWriter<byte> frame = new();

    internal UDPConnection(
        UDPSession session, IPEndPoint peer, byte[] key, IPack pack, byte cccFlag, IHandlerMessage handler, Action<IConnection> onClose)
        : base(peer, key, pack, cccFlag, handler, onClose)
    {
        this.session = session;
        session.Connection = this;
    }

    /// <summary>The peer's address and port.</summary>
    public string Key => $"{EndPoint.Address}:{EndPoint.Port}";

    public override void Send(ReadOnlySpan<byte> buffer)
    {
        if (!Running) return;

        lock (frame)
        {
            frame.ResetWrittenCount();
            WriteFrame(buffer, frame);
            session.Send(frame.WrittenSpan);
        }
    }

    internal void Receive(ReadOnlySpan<byte> piece)
    {
        while (Running && !piece.IsEmpty)
        {
            int count = Math.Min(piece.Length, Received.Room.Length);
            piece[..count].CopyTo(Received.Room);
            Received.Advance(count);
            DeliverFrames();
            piece = piece[count..];
        }
    }
}

/// <summary>The KCP stream with one peer. Its first message is the peer's half of the key exchange; all after it is frames.</summary>
sealed class UDPSession(Action<ReadOnlySpan<byte>> output, Action<UDPSession, byte[]> exchangeKeys)
{
    public const int PumpMicroseconds = 10_000;

    /// <summary>Room for any datagram: on Windows a larger one would count as a failure of the socket.</summary>
    public const int ReceiveBufferSize = ushort.MaxValue;

    const uint Conversation = 10086;

    readonly Kcp kcp = new(Conversation, output);
    bool keysExchanged;

    /// <summary>What a client sends first, so that the server forgets an earlier session from the same port.</summary>
    public static ReadOnlySpan<byte> ResetMarker => [0, 0, 0, 0];

    public UDPConnection? Connection { get; set; }

    public bool IsOver => keysExchanged && Connection is not { Running: true };

    static uint Now => (uint)Environment.TickCount;

    public void Send(ReadOnlySpan<byte> bytes)
    {
        lock (kcp) kcp.Send(bytes);
    }

    /// <summary>False for a datagram that isn't KCP. Throws when the key exchange fails.</summary>
    public bool Receive(ReadOnlySpan<byte> datagram)
    {
        bool understood;
        lock (kcp) understood = kcp.Input(datagram, Now);

        while (NextPiece() is { } piece)
        {
            if (keysExchanged)
            {
                Connection?.Receive(piece);
                continue;
            }
            keysExchanged = true;
            exchangeKeys(this, piece);
        }
        return understood;
    }

    public void Update()
    {
        lock (kcp) kcp.Update(Now);
    }

    byte[]? NextPiece()
    {
        lock (kcp) return kcp.Receive();
    }
}
