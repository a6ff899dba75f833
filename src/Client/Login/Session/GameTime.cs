namespace Logic;

/// <summary>The server's clock, and the heartbeat that sets it and watches the connection. Times are milliseconds unless said.</summary>
public static class GameTime
{
    /// <summary>In seconds.</summary>
    public const float HEART_BEAT_CYCLE = 30;

    /// <summary>In seconds.</summary>
    public const float HEART_BEAT_LONGEST_WAITING_TIME = 15;

    /// <summary>The longest standstill of the program that a session outlives. After a longer one the game starts afresh.</summary>
    public const int RECONNECT_MAX_INTERVAL = 900_000;

    public const int NET_MSG_MAX_PENDING_COUNT = 100;
    public const int DELAY_SAMPLE_COUNT = 10;

    const string Listener = "GameTime";
    const float Never = float.MaxValue;

    /// <summary>When the character's login began, in seconds of real time.</summary>
    public static float startTime;

    /// <summary>How long it took from there until play, in seconds.</summary>
    public static float durationTime;

    static readonly Queue<double> delaySamples = [];

    /// <summary>How far the server's clock is ahead of the device's.</summary>
    static long timeDiff;

    static long localTimeStampOnLastAppPause = long.MaxValue;
    static long lastSignOfLife;
    static float timerHeartBeatCycle = HEART_BEAT_CYCLE;
    static float timerHeartBeatTimeout = Never;
    static bool heartBeatTimeoutMark;

    /// <summary>Since 1970. Until the first heartbeat is answered it is the device's time.</summary>
    public static long Time => (long)(Skeln.Common.GetUtcTimestamp() + timeDiff + Delay);

    /// <summary>The same moment as the chat counts it: 100 ns since the year 1, UTC.</summary>
    public static long UtcTicks => DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcTicks;

    /// <summary>The device's wall clock: for durations only, never to compare with the server's times.</summary>
    public static long LocalTime => Skeln.Common.GetLocalTimestamp();

    public static long ServerOpenTime => LPlayer.I.ServFirstOpenTime;

    /// <summary>How long a message is under way in one direction.</summary>
    public static double Delay { get; private set; }

    public static long DurationSinceLastAppPause => Math.Max(0, LocalTime - localTimeStampOnLastAppPause);

    public static void Init()
    {
        delaySamples.Clear();
        timeDiff = 0;
        Delay = 0;
        localTimeStampOnLastAppPause = long.MaxValue;
        timerHeartBeatCycle = HEART_BEAT_CYCLE;
        timerHeartBeatTimeout = Never;
        heartBeatTimeoutMark = false;

        MessageMgr.RegisterMsg<HeartBeatAck>(Listener, OnHeartBeatAck);
        EventMgr.RegisterEvent(TEventType.ApplicationPause, OnApplicationPause, Listener);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, OnApplicationResume, Listener);
    }

    public static void DeInit()
    {
        MessageMgr.UnregisterMsg(Listener);
        EventMgr.UnregisterEvent(Listener);
        delaySamples.Clear();
    }

    /// <summary>Sends a heartbeat at once, without a limit for its answer.</summary>
    public static void SyncServerTime() => MessageMgr.Send(new HeartBeatReq { clientTS = Skeln.Common.GetUtcTimestamp() });

    public static void Update()
    {
        if (!LoginMgr.I.IsLogin || GameNetUtils.KickoutIsOtherLogin) return;

        if (GameServer.IsConnected)
            WatchConnection();
        else
            timerHeartBeatTimeout = Never;
        GameReconnectState.TryUpdate();
    }

    static void WatchConnection()
    {
        timerHeartBeatTimeout -= Clock.Delta;
        timerHeartBeatCycle -= Clock.Delta;
        if (timerHeartBeatCycle <= 0)
        {
            timerHeartBeatCycle = HEART_BEAT_CYCLE;
            timerHeartBeatTimeout = HEART_BEAT_LONGEST_WAITING_TIME;
            SyncServerTime();
        }

        if (timerHeartBeatTimeout <= 0) ProcessHeartBeatACKTimeout();
    }

    static void ProcessHeartBeatACKTimeout()
    {
        timerHeartBeatTimeout = Never;
        D.Error("HeartBeat ack timeout! restart game");
        if (heartBeatTimeoutMark) return;

        heartBeatTimeoutMark = true;
        GameServer.Disconnect();
    }

    static void OnHeartBeatAck(HeartBeatAck answer)
    {
        lastSignOfLife = LocalTime;
        long now = Skeln.Common.GetUtcTimestamp();
        timeDiff = answer.serverTS - now;
        timerHeartBeatTimeout = Never;
        heartBeatTimeoutMark = false;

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

    static void OnApplicationPause()
    {
        lastSignOfLife = LocalTime;
        localTimeStampOnLastAppPause = lastSignOfLife;
    }

    static void OnApplicationResume()
    {
        if (GameNetUtils.KickoutIsOtherLogin || !GSSwitchMgr.IsCurrentStageNeedHandleNetDisconnectByHeartBeat())
            return;

        if (LocalTime - lastSignOfLife > RECONNECT_MAX_INTERVAL)
            EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.HeartBeatTimeout);
        else if (NetMsgMgr.GetMsgQueueSize() > NET_MSG_MAX_PENDING_COUNT)
            DropBacklog();
        else if (GameServer.CheckConnect() && !heartBeatTimeoutMark)
            SyncServerTime();
        else
            GameReconnectState.TryReconnect();
    }

    // Asking for everything anew is quicker than playing through what has piled up.
    static void DropBacklog()
    {
        GameServer.Disconnect();
        NetMsgMgr.ClearMsgQueue();
        GameReconnectState.TryReconnect();
    }
}
