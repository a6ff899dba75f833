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
    const int MinProbeDelay = 7000;
    const int MaxProbeDelay = 120_000;

    readonly Queue<byte[]> unsent = [];
    readonly List<Segment> inFlight = [];
    readonly Dictionary<uint, byte[]> early = [];
    readonly Queue<byte[]> received = [];
    readonly List<(uint Number, uint Stamp)> pendingAcks = [];
    readonly byte[] datagram = new byte[Mtu];
    int datagramSize;

    uint nextToSend;
    uint nextToReceive;
    int peerWindow = Window;
    bool peerProbesWindow;
    int probeDelay;
    uint probeAt;

    int roundTrip;
    int roundTripVariation;
    int timeout = 200;
    uint? updatedAt;

    enum Command : byte { Push = 81, Ack, WindowProbe, WindowSize }

    /// <summary>Number of pieces that the peer has not acknowledged yet.</summary>
    public int WaitSnd => unsent.Count + inFlight.Count;

    /// <summary>Queues bytes for <see cref="Flush"/>, split into pieces that fit into a datagram.</summary>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        for (int at = 0; at < bytes.Length; at += Mtu - HeadSize)
            unsent.Enqueue(bytes.Slice(at, Math.Min(Mtu - HeadSize, bytes.Length - at)).ToArray());
    }

    /// <summary>Returns the next piece in order, or null if it hasn't arrived.</summary>
    public byte[]? Receive()
    {
        received.TryDequeue(out byte[]? piece);
        return piece;
    }

    /// <summary>Processes a datagram. Returns false if it is malformed or belongs to another conversation.</summary>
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
            inFlight.RemoveAll(segment => Difference(allBefore, segment.Number) < 0);
            if (command == Command.Push) Accept(number, stamp, bytes.Slice(HeadSize, (int)length));
            if (command == Command.WindowProbe) peerProbesWindow = true;
            if (command == Command.Ack)
            {
                inFlight.RemoveAll(segment => segment.Number == number);
                MeasureRoundTrip(Difference(stamp, now));
                if (Difference(highestAck ?? number, number) >= 0) highestAck = number;
            }

            bytes = bytes[(HeadSize + (int)length)..];
        }

        foreach (var segment in inFlight)
        {
            if (Difference(segment.Number, highestAck ?? segment.Number) > 0) segment.SkipCount++;
        }

        Flush(now);
        return bytes.IsEmpty;
    }

    /// <summary>Call it frequently; it flushes at most once per interval.</summary>
    public void Update(uint now)
    {
        if (updatedAt is { } last && Difference(last, now) < Interval) return;

        updatedAt = now;
        Flush(now);
    }

    /// <summary>Sends acknowledgements and as many new pieces as the windows allow, and resends pieces that seem lost.</summary>
    public void Flush(uint now)
    {
        foreach (var (number, stamp) in pendingAcks) Write(Command.Ack, number, stamp, []);
        pendingAcks.Clear();
        ExchangeWindows(now);

        uint oldest = inFlight is [var first, ..] ? first.Number : nextToSend;
        while (Difference(oldest, nextToSend) < Math.Min(Window, peerWindow) && unsent.TryDequeue(out byte[]? piece))
            inFlight.Add(new Segment(nextToSend++, piece, now));

        foreach (var segment in inFlight)
        {
            bool isDue = Difference(segment.DueAt, now) >= 0;
            if (!isDue && segment.SkipCount < FastResend) continue;

            // The timeout grows each time the acknowledgement fails to arrive.
            if (isDue) segment.Timeout = Math.Min(MaxTimeout, segment.Timeout + Math.Max(segment.Timeout, timeout));
            segment.DueAt = now + (uint)segment.Timeout;
            segment.SkipCount = 0;
            Write(Command.Push, segment.Number, now, segment.Bytes);
        }

        SendDatagram();
    }

    void Accept(uint number, uint stamp, ReadOnlySpan<byte> piece)
    {
        int ahead = Difference(nextToReceive, number);
        if (ahead >= Window) return;

        // Old pieces are acknowledged again, as the first acknowledgement may have been lost.
        pendingAcks.Add((number, stamp));
        if (ahead >= 0) early[number] = piece.ToArray();
        for (; early.Remove(nextToReceive, out byte[]? next); nextToReceive++) received.Enqueue(next);
    }

    void MeasureRoundTrip(int measured)
    {
        if (measured is < 0 or > MaxTimeout) return;

        bool isFirst = roundTrip == 0;
        roundTripVariation = isFirst ? measured / 2 : (3 * roundTripVariation + Math.Abs(measured - roundTrip)) / 4;
        roundTrip = isFirst ? measured : Math.Max(1, (7 * roundTrip + measured) / 8);
        timeout = Math.Clamp(roundTrip + Math.Max(Interval, 4 * roundTripVariation), MinTimeout, MaxTimeout);
    }

    void ExchangeWindows(uint now)
    {
        if (peerProbesWindow) Write(Command.WindowSize, 0, now, []);
        peerProbesWindow = false;

        if (peerWindow > 0)
        {
            probeDelay = 0;
        }
        else if (probeDelay == 0 || Difference(probeAt, now) >= 0)
        {
            if (probeDelay > 0) Write(Command.WindowProbe, 0, now, []);
            probeDelay = Math.Clamp(probeDelay + probeDelay / 2, MinProbeDelay, MaxProbeDelay);
            probeAt = now + (uint)probeDelay;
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
        BinaryPrimitives.WriteUInt32LittleEndian(head[16..], nextToReceive);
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
    static int Difference(uint earlier, uint later) => (int)(later - earlier);

    sealed class Segment(uint number, byte[] bytes, uint now)
    {
        public uint Number => number;
        public byte[] Bytes => bytes;

        /// <summary>The latest time to send or resend the segment.</summary>
        public uint DueAt = now;

        /// <summary>How long its acknowledgement may take. 0 until it has been sent.</summary>
        public int Timeout;

        /// <summary>How many datagrams have acknowledged a later segment since this one was last sent.</summary>
        public int SkipCount;
    }
}
