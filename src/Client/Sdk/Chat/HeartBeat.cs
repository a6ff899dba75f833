namespace Plorn.Chat;

/// <summary>Pings the server at a fixed interval, and reports when nothing at all has come for longer.</summary>
sealed class HeartBeat
{
    readonly Repeater heartBeatTimer;
    readonly float seconds;
    readonly Func<string> ping;
    readonly Action silence;
    float lastReceived;

    /// <summary>The id of the ping that hasn't been answered yet.</summary>
    string? awaited;

    /// <param name="ping">Sends one and gives its id.</param>
    public HeartBeat(int seconds, Func<string> ping, Action silence)
    {
        this.seconds = seconds;
        this.ping = ping;
        this.silence = silence;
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
            PingUnlessWaiting();
        else if (Clock.RealTime - lastReceived > seconds)
            silence();
    }
}
