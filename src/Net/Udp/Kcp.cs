using System.Buffers.Binary;

namespace Net.Udp.Common;

/// <summary>
/// The KCP protocol as an ordered stream of pieces, with fixed settings: no-delay off, an update every 30 ms, fast resend after two skipped
/// acknowledgements, no congestion control. Not thread-safe. Times are in milliseconds and may come from a clock that wraps around.
/// </summary>
public sealed class Kcp(uint conversation, Action<ReadOnlySpan<byte>> output)
{
    public const int Mtu = 1400;

    const int HeadSize = 24;
    const int Window = 32;
    const int Interval = 30;
    const int FastResend = 2;
    const int MinTimeout = 100;
    const int MaxTimeout = 60_000;
    const int FirstProbeWait = 7000;
    const int MaxProbeWait = 120_000;

    readonly Queue<byte[]> unsent = [];
    readonly List<Segment> inFlight = [];
    readonly Dictionary<uint, byte[]> early = [];
    readonly Queue<byte[]> arrived = [];
    readonly List<(uint Number, uint Stamp)> toAcknowledge = [];
    readonly byte[] datagram = new byte[Mtu];
    int datagramSize;

    uint nextToSend;
    uint nextToArrive;
    int peerWindow = Window;
    bool peerAsksWindow;
    int probeWait;
    uint probeAt;

    int roundTrip;
    int roundTripSpread;
    int timeout = 200;
    uint? updatedAt;

    enum Command : byte { Push = 81, Ack, AskWindow, TellWindow }

    /// <summary>Number of pieces that the peer has not acknowledged yet.</summary>
    public int WaitSnd => unsent.Count + inFlight.Count;

    /// <summary>Queues bytes for the next update, split into pieces that fit into a datagram.</summary>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        for (int at = 0; at < bytes.Length; at += Mtu - HeadSize)
            unsent.Enqueue(bytes.Slice(at, Math.Min(Mtu - HeadSize, bytes.Length - at)).ToArray());
    }

    /// <summary>Returns the next piece in order, or null if it hasn't arrived.</summary>
    public byte[]? Receive()
    {
        arrived.TryDequeue(out byte[]? piece);
        return piece;
    }

    /// <summary>
    /// Processes a datagram and acknowledges it at once. Returns false if it is malformed or belongs to another conversation.
    /// </summary>
    public bool Input(ReadOnlySpan<byte> bytes, uint now)
    {
        uint? highestAck = null;
        while (bytes.Length >= HeadSize)
        {
            var command = (Command)bytes[4];
            uint stamp = ReadUInt32(bytes, 8);
            uint number = ReadUInt32(bytes, 12);
            uint allBefore = ReadUInt32(bytes, 16);
            uint length = ReadUInt32(bytes, 20);
            if (ReadUInt32(bytes, 0) != conversation || length > bytes.Length - HeadSize || !Enum.IsDefined(command))
                return false;

            peerWindow = BinaryPrimitives.ReadUInt16LittleEndian(bytes[6..]);
            inFlight.RemoveAll(segment => Since(allBefore, segment.Number) < 0);
            if (command == Command.Push) Accept(number, stamp, bytes.Slice(HeadSize, (int)length));
            if (command == Command.AskWindow) peerAsksWindow = true;
            if (command == Command.Ack)
            {
                inFlight.RemoveAll(segment => segment.Number == number);
                MeasureRoundTrip(Since(stamp, now));
                if (Since(highestAck ?? number, number) >= 0) highestAck = number;
            }

            bytes = bytes[(HeadSize + (int)length)..];
        }

        foreach (var segment in inFlight)
        {
            if (Since(segment.Number, highestAck ?? segment.Number) > 0) segment.Skipped++;
        }

        Flush(now);
        return bytes.IsEmpty;
    }

    /// <summary>Call it frequently; it flushes once per interval.</summary>
    public void Update(uint now)
    {
        if (updatedAt is { } last && Since(last, now) < Interval) return;

        updatedAt = now;
        Flush(now);
    }

    /// <summary>Sends acknowledgements, as many new pieces as the windows allow, and again the pieces that seem lost.</summary>
    public void Flush(uint now)
    {
        foreach (var (number, stamp) in toAcknowledge) Write(Command.Ack, number, stamp, []);
        toAcknowledge.Clear();
        ExchangeWindows(now);

        uint oldest = inFlight is [var first, ..] ? first.Number : nextToSend;
        while (Since(oldest, nextToSend) < Math.Min(Window, peerWindow) && unsent.TryDequeue(out byte[]? piece))
            inFlight.Add(new Segment(nextToSend++, piece, now));

        foreach (var segment in inFlight)
        {
            bool isDue = Since(segment.DueAt, now) >= 0;
            if (!isDue && segment.Skipped < FastResend) continue;

            // The timeout grows each time the acknowledgement fails to arrive.
            if (isDue) segment.Timeout = Math.Min(MaxTimeout, segment.Timeout + Math.Max(segment.Timeout, timeout));
            segment.DueAt = now + (uint)segment.Timeout;
            segment.Skipped = 0;
            Write(Command.Push, segment.Number, now, segment.Bytes);
        }

        SendDatagram();
    }

    void Accept(uint number, uint stamp, ReadOnlySpan<byte> piece)
    {
        int ahead = Since(nextToArrive, number);
        if (ahead >= Window) return;

        // Old pieces are acknowledged again, as the first acknowledgement must have been lost.
        toAcknowledge.Add((number, stamp));
        if (ahead >= 0) early[number] = piece.ToArray();
        for (; early.Remove(nextToArrive, out byte[]? next); nextToArrive++) arrived.Enqueue(next);
    }

    void MeasureRoundTrip(int measured)
    {
        if (measured is < 0 or > MaxTimeout) return;

        bool isFirst = roundTrip == 0;
        roundTripSpread = isFirst ? measured / 2 : (3 * roundTripSpread + Math.Abs(measured - roundTrip)) / 4;
        roundTrip = isFirst ? measured : Math.Max(1, (7 * roundTrip + measured) / 8);
        timeout = Math.Clamp(roundTrip + Math.Max(Interval, 4 * roundTripSpread), MinTimeout, MaxTimeout);
    }

    void ExchangeWindows(uint now)
    {
        if (peerAsksWindow) Write(Command.TellWindow, 0, now, []);
        peerAsksWindow = false;

        if (peerWindow > 0)
        {
            probeWait = 0;
        }
        else if (probeWait == 0 || Since(probeAt, now) >= 0)
        {
            if (probeWait > 0) Write(Command.AskWindow, 0, now, []);
            probeWait = Math.Clamp(probeWait + probeWait / 2, FirstProbeWait, MaxProbeWait);
            probeAt = now + (uint)probeWait;
        }
    }

    void Write(Command command, uint number, uint stamp, ReadOnlySpan<byte> piece)
    {
        if (datagramSize + HeadSize + piece.Length > Mtu) SendDatagram();

        var head = datagram.AsSpan(datagramSize);
        BinaryPrimitives.WriteUInt32LittleEndian(head, conversation);
        head[4] = (byte)command;
        head[5] = 0; // Number of fragments that follow; always 0, as each piece is its own message.
        BinaryPrimitives.WriteUInt16LittleEndian(head[6..], Window);
        BinaryPrimitives.WriteUInt32LittleEndian(head[8..], stamp);
        BinaryPrimitives.WriteUInt32LittleEndian(head[12..], number);
        BinaryPrimitives.WriteUInt32LittleEndian(head[16..], nextToArrive);
        BinaryPrimitives.WriteInt32LittleEndian(head[20..], piece.Length);
        piece.CopyTo(head[HeadSize..]);
        datagramSize += HeadSize + piece.Length;
    }

    void SendDatagram()
    {
        int size = datagramSize;
        datagramSize = 0;
        if (size > 0) output(datagram.AsSpan(0, size));
    }

    static uint ReadUInt32(ReadOnlySpan<byte> bytes, int offset) => BinaryPrimitives.ReadUInt32LittleEndian(bytes[offset..]);

    /// <summary>The difference between two times or sequence numbers, correct even if they wrap around.</summary>
    static int Since(uint earlier, uint later) => (int)(later - earlier);

    sealed class Segment(uint number, byte[] bytes, uint now)
    {
        public uint Number => number;
        public byte[] Bytes => bytes;

        /// <summary>When the segment is to be sent or resent.</summary>
        public uint DueAt = now;

        /// <summary>How long its acknowledgement may take. 0 until it has been sent.</summary>
        public int Timeout;

        /// <summary>How many times a later segment was acknowledged since this one was last sent.</summary>
        public int Skipped;
    }
}
