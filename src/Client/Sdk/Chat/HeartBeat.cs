namespace Plorn.Chat;

/// <summary>Pings the server at a fixed interval. Reports a problem if nothing has been received for longer than that.</summary>
sealed class HeartBeat
{
    readonly Repeater heartBeatTimer;
    readonly float seconds;
    readonly Func<string> ping;
    readonly Action onSilence;
    float lastReceived;

    /// <summary>Id of the unanswered ping, if any.</summary>
    string? awaited;

    /// <param name="ping">Sends a ping and returns its id.</param>
    public HeartBeat(int seconds, Func<string> ping, Action onSilence)
    {
        this.seconds = seconds;
        this.ping = ping;
        this.onSilence = onSilence;
        heartBeatTimer = new Repeater(seconds * 1000, Beat);
    }

    public bool IsWaiting => awaited != null;

    public void Start()
    {
        lastReceived = Clock.RealTime;
        heartBeatTimer.Start();
    }

    public void Stop()
    {
        heartBeatTimer.Stop();
        awaited = null;
    }

    public void OnReceived(string? id)
    {
        lastReceived = Clock.RealTime;
        if (id == awaited) awaited = null;
    }

    public void PingUnlessWaiting()
    {
        awaited ??= ping();
    }

    void Beat()
    {
        if (!IsWaiting)
            awaited = ping();
        else if (Clock.RealTime - lastReceived > seconds)
            onSilence();
    }
}
