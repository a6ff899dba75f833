namespace Logic;

/// <summary>
/// Notices by heartbeats when a running session has lost its server in silence, and brings it back after a pause of the program.
/// </summary>
public static class ConnectionWatch
{
    /// <summary>In seconds.</summary>
    public const float HEART_BEAT_CYCLE = 30;

    /// <summary>
    /// The longest standstill of the program that a session outlives, in milliseconds. After a longer one the game starts afresh.
    /// </summary>
    public const int RECONNECT_MAX_INTERVAL = 900_000;

    public const int NET_MSG_MAX_PENDING_COUNT = 100;

    /// <summary>This many seconds after an answer has become overdue the player reads that the server is silent.</summary>
    const float NoticeSeconds = 3;

    /// <summary>In seconds: he reads it again and again, since all that he clicks meanwhile seems dead.</summary>
    const float NoticePause = 10;

    /// <summary>In seconds. A longer one, in which the program stood still, counts no more: the answers may be there already.</summary>
    const float LongestFrame = .33f;

    const string Listener = "ConnectionWatch";
    const float Never = float.MaxValue;

    static readonly TimeSpan leastJump = TimeSpan.FromSeconds(1);

    // By the device's clock in UTC, in milliseconds.
    static long lastPause = long.MaxValue;
    static long lastSignOfLife;

    // What is left, in seconds.
    static float untilNextHeartBeat = HEART_BEAT_CYCLE;
    static float untilTimeout = Never;

    /// <summary>For how many seconds an answer has been overdue.</summary>
    static float overdue;

    /// <summary>What the device's clock read when the program started, by what it reads now.</summary>
    static DateTime startDate;

    /// <summary>A heartbeat wasn't answered in time, and none has been since.</summary>
    static bool isTimedOut;

    /// <summary>In milliseconds.</summary>
    public static long DurationSinceLastAppPause => Math.Max(0, Skeln.Common.GetUtcTimestamp() - lastPause);

    public static void Init()
    {
        lastPause = long.MaxValue;
        untilNextHeartBeat = HEART_BEAT_CYCLE;
        untilTimeout = Never;
        isTimedOut = false;
        startDate = Clock.UtcNow - Clock.Elapsed;

        MessageMgr.RegisterMsg<HeartBeatAck>(Listener, _ => OnHeartBeatAck());
        EventMgr.RegisterEvent(TEventType.ApplicationPause, OnApplicationPause, Listener);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, OnApplicationResume, Listener);
    }

    public static void Update()
    {
        if (!LoginMgr.I.IsLogin || GameNetUtils.KickoutIsOtherLogin) return;

        if (GameServer.IsConnected)
            SendAndAwaitHeartBeats();
        else
            untilTimeout = Never;
        GameReconnectState.TryUpdate();
    }

    static void SendAndAwaitHeartBeats()
    {
        float waited = Math.Min(Clock.RealDelta, LongestFrame); // Fights run fast, or stand still, and the line doesn't care.
        untilTimeout -= waited;
        untilNextHeartBeat -= Clock.RealDelta; // On Windows the frame after a sleep is as long as that.
        if (untilNextHeartBeat <= 0 || NoticeDateJump())
        {
            untilNextHeartBeat = HEART_BEAT_CYCLE;
            untilTimeout = GameTime.HEART_BEAT_LONGEST_WAITING_TIME;
            GameTime.SyncServerTime();
        }

        if (untilTimeout <= 0) OnTimeout();
        TellOfSilence(waited);
    }

    /// <summary>
    /// An overdue answer may be lost, or the line stands still. A heartbeat of its own finds that out, and ends nothing: after a tunnel the
    /// line takes up to half a minute to go on by itself.
    /// </summary>
    static void TellOfSilence(float waited)
    {
        float before = overdue;
        overdue = MessageMgr.IsOverdue() ? before + waited : 0;
        if (before == 0 && overdue > 0) GameTime.SyncServerTime();
        if (NoticesIn(overdue) > NoticesIn(before)) FloatTips.FloatKey("MENU_server_silent_desc");
    }

    static int NoticesIn(float silence) => (int)((silence - NoticeSeconds + NoticePause) / NoticePause);

    /// <summary>
    /// True once after the device's clock was set, or it has slept and the program's time stood still. The server's has gone on.
    /// </summary>
    static bool NoticeDateJump()
    {
        var start = Clock.UtcNow - Clock.Elapsed;
        if ((start - startDate).Duration() < leastJump) return false;

        startDate = start;
        return true;
    }

    static void OnTimeout()
    {
        untilTimeout = Never;
        D.Error("HeartBeat ack timeout! restart game");
        if (isTimedOut) return;

        isTimedOut = true;
        GameServer.Disconnect();
    }

    static void OnHeartBeatAck()
    {
        lastSignOfLife = Skeln.Common.GetUtcTimestamp();
        untilTimeout = Never;
        isTimedOut = false;
    }

    static void OnApplicationPause()
    {
        lastSignOfLife = Skeln.Common.GetUtcTimestamp();
        lastPause = lastSignOfLife;
    }

    static void OnApplicationResume()
    {
        if (GameNetUtils.KickoutIsOtherLogin || !GSSwitchMgr.IsCurrentStageNeedHandleNetDisconnectByHeartBeat())
            return;

        if (Skeln.Common.GetUtcTimestamp() - lastSignOfLife > RECONNECT_MAX_INTERVAL)
            EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.HeartBeatTimeout);
        else if (NetMsgMgr.GetMsgQueueSize() > NET_MSG_MAX_PENDING_COUNT)
            DropBacklog();
        else if (GameServer.CheckConnect() && !isTimedOut)
            GameTime.SyncServerTime();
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
