namespace Logic;

/// <summary>The server's clock, synchronized whenever a heartbeat is answered. Times are in milliseconds unless stated otherwise.</summary>
public static class GameTime
{
    /// <summary>Time-out for the answer to a heartbeat, in seconds.</summary>
    public const float HEART_BEAT_LONGEST_WAITING_TIME = 15;

    public const int DELAY_SAMPLE_COUNT = 10;

    const string Listener = "GameTime";

    static readonly Queue<double> delaySamples = [];

    /// <summary>Server time at the start of the program. Null until the first heartbeat is answered.</summary>
    static double? startTime;

    /// <summary>Time since 1970. Until the first heartbeat is answered, this is the device's time.</summary>
    public static long Time => (long)((startTime + Clock.Elapsed.TotalMilliseconds ?? Skeln.Common.GetUtcTimestamp()) + Delay);

    /// <summary>The same time in the format of the chat: units of 100 ns since the year 1, UTC.</summary>
    public static long UtcTicks => DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcTicks;

    /// <summary>
    /// The device's local time, which jumps with daylight saving. Only use it for short waits, and never compare it with server times.
    /// </summary>
    public static long LocalTime => Skeln.Common.GetLocalTimestamp();

    /// <summary>Time left until midnight in the player's time zone.</summary>
    public static TimeSpan UntilMidnight
    {
        get
        {
            var now = DateTimeOffset.FromUnixTimeMilliseconds(Time);
            return new DateTimeOffset(now.ToLocalTime().Date.AddDays(1)) - now;
        }
    }

    public static long ServerOpenTime => LPlayer.I.ServFirstOpenTime;

    /// <summary>Time that a message takes in one direction.</summary>
    public static double Delay { get; private set; }

    public static void Init()
    {
        delaySamples.Clear();
        startTime = null;
        Delay = 0;
        MessageMgr.RegisterMsg<HeartBeatAck>(Listener, OnHeartBeatAck);
    }

    public static void DeInit()
    {
        MessageMgr.UnregisterMsg(Listener);
        delaySamples.Clear();
    }

    /// <summary>Sends a heartbeat immediately, without a time-out for its answer.</summary>
    public static void SyncServerTime() => MessageMgr.Send(new HeartBeatReq { clientTS = Skeln.Common.GetUtcTimestamp() });

    static void OnHeartBeatAck(HeartBeatAck answer)
    {
        long now = Skeln.Common.GetUtcTimestamp();
        startTime = answer.serverTS - Clock.Elapsed.TotalMilliseconds;

        // A negative or very long round trip comes from a clock that was set in the meantime, or from a stalled connection.
        long roundTrip = now - answer.clientTS;
        if (roundTrip < 0 || roundTrip > HEART_BEAT_LONGEST_WAITING_TIME * 1000) return;

        if (delaySamples.Count == DELAY_SAMPLE_COUNT) delaySamples.Dequeue();
        delaySamples.Enqueue(roundTrip * .5);
        UpdateDelayTime();
    }

    // Uses the average without outliers or, until there are enough samples to detect them, the oldest sample.
    static void UpdateDelayTime()
    {
        if (delaySamples.Count < 3)
        {
            Delay = delaySamples.Peek();
            return;
        }

        double median = delaySamples.Order().ElementAt(delaySamples.Count / 2);
        Delay = delaySamples.Where(sample => sample <= 2.5 * median).Average();
    }
}
