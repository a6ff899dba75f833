using static Plorn.V3SDKManager;

namespace Plorn;

/// <summary>Regularly notifies the platform's gateway service that the character is still playing.</summary>
sealed class HeartbeatLogger
{
    /// <summary>In milliseconds.</summary>
    const int Interval = 30_000;

    readonly Repeater timer = new(Interval, SDKGateway.SendHeartBeatLog);

    public void Start()
    {
        timer.Start();
        Instance.RegisterEvent(V3EventType.OnApplicationPause, OnApplicationPause, this);
        Instance.RegisterEvent(V3EventType.OnApplicationQuit, _ => timer.Stop(), this);
    }

    void OnApplicationPause(object?[] args)
    {
        if (args is [true])
            timer.Stop();
        else
            timer.Start();
    }
}
