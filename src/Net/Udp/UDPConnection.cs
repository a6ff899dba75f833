using System.Buffers;
using System.Net;
using Net.Common;

namespace Net.Udp.Common;

/// <summary>
/// Exchanges frames over a UDP session after the key exchange. The peer isn't notified of a close, and idle connections don't time out.
/// </summary>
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
