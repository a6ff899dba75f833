namespace Plorn.Chat;

/// <summary>Pings the server at a fixed interval, and reports when nothing at all has come for longer.</summary>
sealed class HeartBeat
{
    readonly Repeater heartBeatTimer;
    readonly float seconds;
    readonly Func<string> ping;
    readonly Action onSilence;
    float lastReceived;

    /// <summary>The id of the ping that hasn't been answered yet.</summary>
    string? awaited;

    /// <param name="ping">Sends one and gives its id.</param>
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
