using System.Diagnostics;

namespace Skeln.Map;

/// <summary>Counts up to a duration.</summary>
public sealed class Ticker
{
    float mTimer, mDuration;

    public float percentage => mDuration == 0 ? 0 : mTimer / mDuration;

    public void Start(float duration) => (mTimer, mDuration) = (0, duration);

    /// <summary>True once the time is up.</summary>
    public bool Update(float dt)
    {
        bool isOver = mTimer + dt >= mDuration;
        mTimer = isOver ? mDuration : mTimer + dt;
        return isOver;
    }
}

/// <summary>Measures real time.</summary>
public sealed class StopWatchWrapper
{
    readonly Stopwatch mWatch = new();

    public void Start() => mWatch.Start();

    /// <summary>Gives the seconds since the start, and begins anew.</summary>
    public double Stop()
    {
        double seconds = mWatch.Elapsed.TotalSeconds;
        mWatch.Reset();
        return seconds;
    }
}
