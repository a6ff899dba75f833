namespace Plorn.Chat;

/// <summary>Pings the server at a fixed interval, and reports when nothing at all has come for longer.</summary>
sealed class HeartBeat
{
    readonly Repeater heartBeatTimer;
    readonly float seconds;
    readonly Func<string> ping;
    readonly Action silence;
    readonly HashSet<string> firedIds = [];
    float lastReceived;

    /// <param name="ping">Sends one and gives its id.</param>
    public HeartBeat(int seconds, Func<string> ping, Action silence)
    {
        this.seconds = seconds;
        this.ping = ping;
        this.silence = silence;
        heartBeatTimer = new Repeater(seconds * 1000, Beat);
    }

    /// <summary>A ping hasn't been answered yet.</summary>
    public bool IsWaiting => firedIds.Count > 0;

    public void Start()
    {
        lastReceived = Clock.RealTime;
        heartBeatTimer.Start();
    }

    public void Stop()
    {
        heartBeatTimer.Stop();
        firedIds.Clear();
    }

    public void OnReceived(string? id)
    {
        lastReceived = Clock.RealTime;
        if (id != null) firedIds.Remove(id);
    }

    public void PingUnlessWaiting()
    {
        if (!IsWaiting) firedIds.Add(ping());
    }

    void Beat()
    {
        if (!IsWaiting)
            PingUnlessWaiting();
        else if (Clock.RealTime - lastReceived > seconds)
            silence();
    }
}
