namespace Plorn.Chat;

/// <summary>
/// Keeps the chat connected without help from the game: after a lost connection, a new network, or silence where the server should have
/// answered. Real time counts, not the game's.
/// </summary>
sealed class ConnectionMgr
{
    /// <summary>Why a connection is made.</summary>
    public enum ReconnectType { None, Login, HeartBeat, NetCheck, DoubleNetCheck }

    enum Phase
    {
        /// <summary>No connection is wanted, or the game has to ask for one again.</summary>
        Off,
        Connecting,
        Online,

        /// <summary>The connection was lost or didn't come about; in a moment it is tried again.</summary>
        Waiting,
    }

    // In milliseconds.
    const int ReconnectInterval = 5000;
    const int NetCheckInterval = 5000;
    const int DoubleCheckInterval = 1000;

    /// <summary>A server that hasn't answered at so many checks in a row is out of reach.</summary>
    const int DoubleChecks = 5;

    /// <summary>A game whose login keeps failing is left alone until it logs in again.</summary>
    const int MaxReconnectSize = 3;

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

    /// <param name="connect">Tries once, and reports by <see cref="OnLoginSuccess"/> or <see cref="OnLoginFail"/>.</param>
    /// <param name="disconnected">Hears that a connection that stood is gone.</param>
    public ConnectionMgr(int heartBeatSeconds, Func<string> ping, Action<ReconnectType> connect, Action disconnected, Func<bool> hasNetwork)
    {
        this.hasNetwork = hasNetwork;
        this.connect = connect;
        this.disconnected = disconnected;
        heartBeat = new HeartBeat(heartBeatSeconds, ping, OnSilence);
        reconnectTimer = new Repeater(ReconnectInterval, RetryAfterFailure);
        netCheckTimer = new Repeater(NetCheckInterval, CheckNetwork);
        doubleCheckTimer = new Repeater(DoubleCheckInterval, CheckAgain);
    }

    public bool IsOnline => phase == Phase.Online;

    /// <summary>Called when the game asks for a new connection, whatever became of the last.</summary>
    public void BeginLogin()
    {
        loginRetries = 0;
        Enter(Phase.Connecting);
    }

    /// <summary>Called when no connection is wanted any more.</summary>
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

    /// <summary>Called when the stream has ended, from the server's side or in between.</summary>
    public void OnStreamLost()
    {
        if (!IsOnline) return;

        disconnected();
        OnLoginFail(ReconnectType.HeartBeat);
    }

    /// <summary>Called when something has arrived. With an id, it may be the answer to a ping.</summary>
    public void OnReceived(string? id) => heartBeat.OnReceived(id);

    /// <summary>Starts the timers that belong to a phase, and stops all others.</summary>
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

    void OnSilence()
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

        if (loginRetries > MaxReconnectSize)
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

        // The device may be wrong, so the server is asked too.
        heartBeat.PingUnlessWaiting();
        doubleCheckTimer.Start();
    }

    /// <summary>Called every second after the device has lost its network, until it is clear whether the server is lost too.</summary>
    void CheckAgain()
    {
        if (!heartBeat.IsWaiting)
        {
            StopDoubleCheck();
            return;
        }

        doubleChecks++;
        if (doubleChecks < DoubleChecks) return;

        StopDoubleCheck();
        Reconnect(ReconnectType.DoubleNetCheck);
    }
}
