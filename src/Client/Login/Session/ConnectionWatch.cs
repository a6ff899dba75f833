namespace Logic;

/// <summary>
/// Uses heartbeats to notice when a running session has silently lost its server, and restores the session when the player returns.
/// </summary>
public static class ConnectionWatch
{
    /// <summary>In seconds.</summary>
    public const float HEART_BEAT_CYCLE = 30;

    /// <summary>
    /// Maximum time without an answered heartbeat while the game is in the background, in milliseconds. After a longer time, the game
    /// restarts when the player returns.
    /// </summary>
    public const int RECONNECT_MAX_INTERVAL = 900_000;

    public const int NET_MSG_MAX_PENDING_COUNT = 100;

    /// <summary>Seconds from when an answer is overdue until the player is told that the server isn't responding.</summary>
    const float NoticeDelay = 3;

    /// <summary>Seconds until the player is told again. It is repeated since clicks seem to have no effect in the meantime.</summary>
    const float NoticeInterval = 10;

    /// <summary>
    /// Maximum number of seconds that a single frame adds to a waiting time. If the program was suspended for longer, the answers may have
    /// arrived already.
    /// </summary>
    const float MaxFrameTime = .33f;

    const string Listener = "ConnectionWatch";
    const float Never = float.MaxValue;

    static readonly TimeSpan minDateJump = TimeSpan.FromSeconds(1);

    // In milliseconds UTC, according to the device's clock.
    static long lastPauseTime = long.MaxValue;
    static long lastAliveTime;

    // Remaining seconds.
    static float untilNextHeartBeat = HEART_BEAT_CYCLE;
    static float untilTimeout = Never;

    /// <summary>Seconds for which an answer has been overdue.</summary>
    static float overdue;

    /// <summary>Start time of the program, calculated from the device's clock.</summary>
    static DateTime startDate;

    /// <summary>Whether a heartbeat wasn't answered in time, and no other has been answered since.</summary>
    static bool isTimedOut;

    /// <summary>In milliseconds.</summary>
    public static long DurationSinceLastAppPause => Math.Max(0, Skeln.Common.GetUtcTimestamp() - lastPauseTime);

    public static void Init()
    {
        lastPauseTime = long.MaxValue;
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
        float waited = Math.Min(Clock.RealDelta, MaxFrameTime); // Real time: the network doesn't speed up or pause with the battles.
        untilTimeout -= waited;
        untilNextHeartBeat -= Clock.RealDelta; // On Windows, the first frame after a sleep includes the sleep.
        if (untilNextHeartBeat <= 0 || DetectDateJump())
        {
            untilNextHeartBeat = HEART_BEAT_CYCLE;
            untilTimeout = GameTime.HEART_BEAT_LONGEST_WAITING_TIME;
            GameTime.SyncServerTime();
        }

        if (untilTimeout <= 0) OnTimeout();
        WarnIfUnresponsive(waited);
    }

    /// <summary>
    /// Tells the player when the server isn't responding. An extra heartbeat finds out whether an overdue answer is lost or the connection
    /// is stuck. It has no time-out, since a stuck connection may recover.
    /// </summary>
    static void WarnIfUnresponsive(float waited)
    {
        float before = overdue;
        overdue = MessageMgr.IsOverdue() ? before + waited : 0;
        if (before == 0 && overdue > 0) GameTime.SyncServerTime();
        if (CountNotices(overdue) > CountNotices(before)) FloatTips.FloatKey("MENU_server_silent_desc");
    }

    static int CountNotices(float silence) => (int)((silence - NoticeDelay + NoticeInterval) / NoticeInterval);

    /// <summary>
    /// Returns true once after the device's clock was set, or after the device was asleep and the program's clock stood still. The server's
    /// clock kept running in both cases.
    /// </summary>
    static bool DetectDateJump()
    {
        var start = Clock.UtcNow - Clock.Elapsed;
        if ((start - startDate).Duration() < minDateJump) return false;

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
        lastAliveTime = Skeln.Common.GetUtcTimestamp();
        untilTimeout = Never;
        isTimedOut = false;
    }

    static void OnApplicationPause()
    {
        lastAliveTime = Skeln.Common.GetUtcTimestamp();
        lastPauseTime = lastAliveTime;
    }

    static void OnApplicationResume()
    {
        if (GameNetUtils.KickoutIsOtherLogin || !GSSwitchMgr.IsCurrentStageNeedHandleNetDisconnectByHeartBeat())
            return;

        if (Skeln.Common.GetUtcTimestamp() - lastAliveTime > RECONNECT_MAX_INTERVAL)
            EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.HeartBeatTimeout);
        else if (NetMsgMgr.GetMsgQueueSize() > NET_MSG_MAX_PENDING_COUNT)
            DropBacklog();
        else if (GameServer.CheckConnect() && !isTimedOut)
            GameTime.SyncServerTime();
        else
            GameReconnectState.TryReconnect();
    }

    // Requesting everything again is faster than processing the backlog.
    static void DropBacklog()
    {
        GameServer.Disconnect();
        NetMsgMgr.ClearMsgQueue();
        GameReconnectState.TryReconnect();
    }
}
