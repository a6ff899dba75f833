namespace Plorn.Chat;

/// <summary>
/// Keeps the chat connected. Reconnects if the connection is lost, the network returns or the server doesn't respond. Uses real time
/// instead of game time.
/// </summary>
sealed class ConnectionMgr
{
    /// <summary>Reason for a new connection.</summary>
    public enum ReconnectType { None, Login, HeartBeat, NetCheck, DoubleNetCheck }

    enum Phase
    {
        /// <summary>Not connected, and not trying to. Only <see cref="BeginLogin"/> changes this.</summary>
        Off,
        Connecting,
        Online,

        /// <summary>The connection was lost or failed, and will be retried shortly.</summary>
        Waiting,
    }

    // In milliseconds.
    const int ReconnectInterval = 5000;
    const int NetCheckInterval = 5000;
    const int DoubleCheckInterval = 1000;

    /// <summary>Number of consecutive checks without a response after which the server counts as unreachable.</summary>
    const int MaxDoubleChecks = 5;

    /// <summary>Number of retries after a failed login. After that, only the game can log in again.</summary>
    const int MaxLoginRetries = 3;

    readonly Action<ReconnectType> connect;
    readonly Action disconnected;
    readonly Func<bool> hasNetwork;
    readonly HeartBeat heartBeat;
    readonly Repeater reconnectTimer, netCheckTimer, doubleCheckTimer;
    Phase phase;
    ReconnectType lastFailure;
    int loginRetries;
    int doubleChecks;
    bool hadNetwork;

    /// <param name="connect">Makes one attempt and reports its result to <see cref="OnLoginSuccess"/> or <see cref="OnLoginFail"/>.</param>
    /// <param name="disconnected">Called when the stream has ended, or a ping isn't answered in time.</param>
    public ConnectionMgr(int heartBeatSeconds, Func<string> ping, Action<ReconnectType> connect, Action disconnected, Func<bool> hasNetwork)
    {
        this.hasNetwork = hasNetwork;
        this.connect = connect;
        this.disconnected = disconnected;
        heartBeat = new HeartBeat(heartBeatSeconds, ping, OnHeartbeatTimeout);
        reconnectTimer = new Repeater(ReconnectInterval, RetryAfterFailure);
        netCheckTimer = new Repeater(NetCheckInterval, CheckNetwork);
        doubleCheckTimer = new Repeater(DoubleCheckInterval, DoubleCheck);
    }

    public bool IsOnline => phase == Phase.Online;

    /// <summary>Called when the game requests a new connection, whatever the state of the previous one.</summary>
    public void BeginLogin()
    {
        loginRetries = 0;
        Enter(Phase.Connecting);
    }

    /// <summary>Ends all checks and retries until the next <see cref="BeginLogin"/>.</summary>
    public void Stop() => Enter(Phase.Off);

    public void OnLoginSuccess()
    {
        loginRetries = 0;
        hadNetwork = hasNetwork();
        Enter(Phase.Online);
    }

    public void OnLoginFail(ReconnectType type)
    {
        lastFailure = type;
        Enter(Phase.Waiting);
    }

    /// <summary>Called when the stream has ended, because the server closed it or the connection broke.</summary>
    public void OnStreamLost()
    {
        if (!IsOnline) return;

        disconnected();
        OnLoginFail(ReconnectType.HeartBeat);
    }

    /// <summary>Called when anything is received. If it has an id, it may be the response to a ping.</summary>
    public void OnReceived(string? id) => heartBeat.OnReceived(id);

    /// <summary>Starts the timers for a phase, and stops all others.</summary>
    void Enter(Phase next)
    {
        phase = next;
        if (next == Phase.Waiting)
            reconnectTimer.Start();
        else
            reconnectTimer.Stop();

        if (next == Phase.Online)
        {
            heartBeat.Start();
            netCheckTimer.Start();
        }
        else
        {
            heartBeat.Stop();
            netCheckTimer.Stop();
            StopDoubleCheck();
        }
    }

    void OnHeartbeatTimeout()
    {
        disconnected();
        Reconnect(ReconnectType.HeartBeat);
    }

    void Reconnect(ReconnectType type)
    {
        if (phase == Phase.Connecting) return;

        Enter(Phase.Connecting);
        connect(type);
    }

    void StopDoubleCheck()
    {
        doubleCheckTimer.Stop();
        doubleChecks = 0;
    }

    void RetryAfterFailure()
    {
        if (lastFailure == ReconnectType.Login) loginRetries++;

        if (loginRetries > MaxLoginRetries)
            Stop();
        else
            Reconnect(lastFailure);
    }

    void CheckNetwork()
    {
        if (hasNetwork() == hadNetwork) return;

        hadNetwork = !hadNetwork;
        if (hadNetwork)
        {
            Reconnect(ReconnectType.NetCheck);
            return;
        }

        // The device may be wrong, so ping the server as well.
        heartBeat.PingUnlessWaiting();
        doubleCheckTimer.Start();
    }

    /// <summary>Called every second after the device has lost its network, until it is clear whether the server is reachable.</summary>
    void DoubleCheck()
    {
        if (!heartBeat.IsWaiting)
        {
            StopDoubleCheck();
            return;
        }

        doubleChecks++;
        if (doubleChecks < MaxDoubleChecks) return;

        StopDoubleCheck();
        Reconnect(ReconnectType.DoubleNetCheck);
    }
}
