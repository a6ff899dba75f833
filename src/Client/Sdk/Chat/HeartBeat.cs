namespace Plorn.Chat;

/// <summary>Pings the server regularly. Reports a problem if a ping is unanswered and nothing was received for one interval.</summary>
sealed class HeartBeat
{
    readonly Repeater heartBeatTimer;
    readonly float seconds;
    readonly Func<string> ping;
    readonly Action onTimeout;
    float lastReceived;

    /// <summary>Id of the unanswered ping, if any.</summary>
    string? pendingPingId;

    /// <param name="ping">Sends a ping and returns its id.</param>
    public HeartBeat(int seconds, Func<string> ping, Action onSilence)
    {
        this.seconds = seconds;
        this.ping = ping;
        this.onTimeout = onSilence;
        heartBeatTimer = new Repeater(seconds * 1000, Beat);
    }

    public bool IsWaiting => pendingPingId != null;

    public void Start()
    {
        lastReceived = Clock.RealTime;
        heartBeatTimer.Start();
    }

    public void Stop()
    {
        heartBeatTimer.Stop();
        pendingPingId = null;
    }

    public void OnReceived(string? id)
    {
        lastReceived = Clock.RealTime;
        if (id == pendingPingId) pendingPingId = null;
    }

    public void PingUnlessWaiting()
    {
        pendingPingId ??= ping();
    }

    void Beat()
    {
        if (!IsWaiting)
            pendingPingId = ping();
        else if (Clock.RealTime - lastReceived > seconds)
            onTimeout();
    }
}
