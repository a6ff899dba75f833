namespace Net.Udp.Common;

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
