namespace Net.Udp.Common;

/// <summary>
/// The KCP stream with one peer. The first message is the peer's half of the key exchange; everything after it is frames. The game itself
/// only uses TCP.
/// </summary>
sealed class UDPSession(Action<ReadOnlySpan<byte>> output, Action<UDPSession, byte[]> exchangeKeys)
{
    public const int PollMicroseconds = 10_000;

    /// <summary>Fits any datagram. On Windows, a datagram larger than the buffer would be reported as a socket error.</summary>
    public const int ReceiveBufferSize = ushort.MaxValue;

    const uint Conversation = 10086;

    readonly Kcp kcp = new(Conversation, output);
    bool keysExchanged;

    /// <summary>Sent first by a client, so that the server drops an earlier session from the same port.</summary>
    public static ReadOnlySpan<byte> ResetMarker => [0, 0, 0, 0];

    public UDPConnection? Connection { get; set; }

    public bool IsOver => keysExchanged && Connection is not { Running: true };

    static uint Now => (uint)Environment.TickCount;

    public void Send(ReadOnlySpan<byte> bytes)
    {
        lock (kcp) kcp.Send(bytes);
    }

    /// <summary>Returns false if the datagram isn't valid. Throws if the key exchange fails.</summary>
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
