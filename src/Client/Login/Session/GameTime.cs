namespace Logic;

/// <summary>The server's clock, which each answered heartbeat sets anew. Times are milliseconds unless said.</summary>
public static class GameTime
{
    /// <summary>The longest that the answer to a heartbeat may take, in seconds.</summary>
    public const float HEART_BEAT_LONGEST_WAITING_TIME = 15;

    public const int DELAY_SAMPLE_COUNT = 10;

    const string Listener = "GameTime";

    static readonly Queue<double> delaySamples = [];

    /// <summary>What the server's clock read when the program started. Null until the first heartbeat is answered.</summary>
    static double? startTime;

    /// <summary>
    /// Since 1970. Until the first heartbeat is answered it is the device's time; from then on it doesn't matter how that is set.
    /// </summary>
    public static long Time => (long)((startTime + Clock.Elapsed.TotalMilliseconds ?? Skeln.Common.GetUtcTimestamp()) + Delay);

    /// <summary>The same moment as the chat counts it: 100 ns since the year 1, UTC.</summary>
    public static long UtcTicks => DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcTicks;

    /// <summary>The device's wall clock, which jumps twice a year: for short waits, never to compare with the server's times.</summary>
    public static long LocalTime => Skeln.Common.GetLocalTimestamp();

    /// <summary>What is left of the day where the player is.</summary>
    public static TimeSpan UntilMidnight
    {
        get
        {
            var now = DateTimeOffset.FromUnixTimeMilliseconds(Time);
            return new DateTimeOffset(now.ToLocalTime().Date.AddDays(1)) - now;
        }
    }

    public static long ServerOpenTime => LPlayer.I.ServFirstOpenTime;

    /// <summary>How long a message is under way in one direction.</summary>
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

    /// <summary>Sends a heartbeat at once, without a limit for its answer.</summary>
    public static void SyncServerTime() => MessageMgr.Send(new HeartBeatReq { clientTS = Skeln.Common.GetUtcTimestamp() });

    static void OnHeartBeatAck(HeartBeatAck answer)
    {
        long now = Skeln.Common.GetUtcTimestamp();
        startTime = answer.serverTS - Clock.Elapsed.TotalMilliseconds;

        // No network takes that long, or less than nothing: the device's clock was set meanwhile.
        long roundTrip = now - answer.clientTS;
        if (roundTrip < 0 || roundTrip > HEART_BEAT_LONGEST_WAITING_TIME * 1000) return;

        if (delaySamples.Count == DELAY_SAMPLE_COUNT) delaySamples.Dequeue();
        delaySamples.Enqueue(roundTrip * .5);
        UpdateDelayTime();
    }

    // The mean without the outliers, once there are enough samples to tell them.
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
