using GameState;

namespace Logic;

/// <summary>The server's clock, and the heartbeat that sets it and watches the connection. Times are milliseconds unless said.</summary>
public static class GameTime
{
    /// <summary>In seconds.</summary>
    public const float HEART_BEAT_CYCLE = 30, HEART_BEAT_LONGEST_WAITING_TIME = 15;

    /// <summary>After a longer pause the game starts afresh.</summary>
    public const int RECONNECT_MAX_INTERVAL = 900_000;

    public const int NET_MSG_MAX_PENDING_COUNT = 100, DELAY_SAMPLE_COUNT = 10;

    const string Listener = "GameTime";
    const float Never = float.MaxValue;

    /// <summary>When the character's login began, and how long it took until play: seconds of real time.</summary>
    public static float startTime, durationTime;

    static readonly Queue<double> m_DelaySamples = [];
    static long m_TimeDiff, m_LocalTimeStampOnLastAppPause = long.MaxValue;
    static float m_TimerHeartBeatCycle = HEART_BEAT_CYCLE, m_TimerHeartBeatTimeout = Never;
    static bool m_HeartBeatTimeoutMark;

    /// <summary>Since 1970. Until the first heartbeat is answered it is the device's time.</summary>
    public static long Time => (long)(Skeln.Common.GetUtcTimestamp() + m_TimeDiff + Delay);

    /// <summary>The same moment as the chat counts it: 100 ns since the year 1, UTC.</summary>
    public static long UtcTicks => DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcTicks;

    /// <summary>The device's wall clock: for durations only, never to compare with the server's times.</summary>
    public static long LocalTime => Skeln.Common.GetLocalTimestamp();

    public static long ServerOpenTime => LPlayer.I.ServFirstOpenTime;

    /// <summary>How long a message is under way in one direction.</summary>
    public static double Delay { get; private set; }

    public static long DurationSinceLastAppPause => Math.Max(0, LocalTime - m_LocalTimeStampOnLastAppPause);

    public static void Init()
    {
        m_DelaySamples.Clear();
        (m_TimeDiff, Delay, m_LocalTimeStampOnLastAppPause) = (0, 0, long.MaxValue);
        (m_TimerHeartBeatCycle, m_TimerHeartBeatTimeout, m_HeartBeatTimeoutMark) = (HEART_BEAT_CYCLE, Never, false);
        MessageMgr.RegisterMsg<HeartBeatAck>(Listener, OnHeartBeatAck);
        EventMgr.RegisterEvent(TEventType.ApplicationPause, OnApplicationPause, Listener);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, OnApplicationResume, Listener);
    }

    public static void DeInit()
    {
        MessageMgr.UnregisterMsg(Listener);
        EventMgr.UnregisterEvent(Listener);
        m_DelaySamples.Clear();
    }

    /// <summary>Sends a heartbeat at once, without a limit for its answer.</summary>
    public static void SyncServerTime() => MessageMgr.Send(new HeartBeatReq { clientTS = Skeln.Common.GetUtcTimestamp() });

    public static void Update()
    {
        if (!LoginMgr.I.IsLogin || GameNetUtils.KickoutIsOtherLogin) return;

        if (GameServer.IsConnected)
            WatchConnection();
        else
            m_TimerHeartBeatTimeout = Never;
        GameReconnectState.TryUpdate();
    }

    static void WatchConnection()
    {
        m_TimerHeartBeatTimeout -= Clock.Delta;
        m_TimerHeartBeatCycle -= Clock.Delta;
        if (m_TimerHeartBeatCycle <= 0)
        {
            (m_TimerHeartBeatCycle, m_TimerHeartBeatTimeout) = (HEART_BEAT_CYCLE, HEART_BEAT_LONGEST_WAITING_TIME);
            SyncServerTime();
        }

        if (m_TimerHeartBeatTimeout <= 0) ProcessHeartBeatACKTimeout();
    }

    static void ProcessHeartBeatACKTimeout()
    {
        m_TimerHeartBeatTimeout = Never;
        D.Error("HeartBeat ack timeout! restart game");
        if (m_HeartBeatTimeoutMark) return;

        m_HeartBeatTimeoutMark = true;
        GameServer.Disconnect();
    }

    static void OnHeartBeatAck(HeartBeatAck answer)
    {
        long now = Skeln.Common.GetUtcTimestamp();
        m_TimeDiff = answer.serverTS - now;
        (m_TimerHeartBeatTimeout, m_HeartBeatTimeoutMark) = (Never, false);

        // Any other round trip is not the network's: the device's clock was set meanwhile.
        long roundTrip = now - answer.clientTS;
        if (roundTrip < 0 || roundTrip > HEART_BEAT_LONGEST_WAITING_TIME * 1000) return;

        if (m_DelaySamples.Count == DELAY_SAMPLE_COUNT) m_DelaySamples.Dequeue();
        m_DelaySamples.Enqueue(roundTrip * .5);
        UpdateDelayTime();
    }

    // The mean without the outliers, once there are enough samples to tell them.
    static void UpdateDelayTime()
    {
        double median = m_DelaySamples.Order().ElementAt(m_DelaySamples.Count / 2);
        Delay = m_DelaySamples.Count < 3 ? m_DelaySamples.Peek() : m_DelaySamples.Where(sample => sample <= 2.5 * median).Average();
    }

    static void OnApplicationPause() => m_LocalTimeStampOnLastAppPause = LocalTime;

    static void OnApplicationResume()
    {
        if (GameNetUtils.KickoutIsOtherLogin || !GSSwitchMgr.IsCurrentStageNeedHandleNetDisconnectByHeartBeat()) return;

        if (DurationSinceLastAppPause > RECONNECT_MAX_INTERVAL)
            EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.HeartBeatTimeout);
        else if (NetMsgMgr.GetMsgQueueSize() > NET_MSG_MAX_PENDING_COUNT)
            DropBacklog();
        else if (GameServer.CheckConnect() && !m_HeartBeatTimeoutMark)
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

/// <summary>The server's clock as the marches on the world map read it.</summary>
public static class GameServerTimeMgr
{
    public static long Time => GameTime.Time;
    public static double Delay => GameTime.Delay;

    /// <summary>The device's clock, in UTC.</summary>
    public static long LocalTime => Skeln.Common.GetUtcTimestamp();

    public static long GetGameTimeMS() => Time;
}
