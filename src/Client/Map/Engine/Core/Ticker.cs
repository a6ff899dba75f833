using System.Diagnostics;

namespace Skeln.Map;

/// <summary>Counts up to a duration.</summary>
public sealed class Ticker
{
    float timer, duration;

    public float percentage => duration == 0 ? 0 : timer / duration;

    public void Start(float duration)
    {
        timer = 0;
        this.duration = duration;
    }

    /// <summary>Returns true once the time is up.</summary>
    public bool Update(float dt)
    {
        bool isOver = timer + dt >= duration;
        timer = isOver ? duration : timer + dt;
        return isOver;
    }
}

/// <summary>Measures real time.</summary>
public sealed class StopWatchWrapper
{
    readonly Stopwatch watch = new();

    public void Start() => watch.Start();

    /// <summary>Returns the seconds since the start, and resets the watch to 0.</summary>
    public double Stop()
    {
        double seconds = watch.Elapsed.TotalSeconds;
        watch.Reset();
        return seconds;
    }
}
