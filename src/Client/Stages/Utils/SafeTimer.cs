namespace Dizi.Game.Utils;

/// <summary>A countdown in real time, in seconds.</summary>
public sealed class SafeTimer
{
    bool hasElapsed;

    public float TotalTime { get; private set; }
    public float StartTime { get; private set; }
    public bool IsRunning { get; private set; }

    float Elapsed => Clock.RealTime - StartTime;

    /// <summary>Starts the timer. Without a duration, its time is up immediately.</summary>
    public void Init(float durSec, float temp = 0)
    {
        if (durSec > 0)
        {
            Start(durSec, temp);
            return;
        }

        IsRunning = true;
        hasElapsed = true;
    }

    /// <param name="currTime">The time that has passed already.</param>
    public void Start(float totalTime, float currTime = 0)
    {
        TotalTime = totalTime;
        StartTime = Clock.RealTime - Math.Max(currTime, 0);
        IsRunning = true;
        hasElapsed = false;
    }

    /// <summary>Starts the timer with the same duration and start time as the other one.</summary>
    public void Start(SafeTimer? other)
    {
        if (other == null) return;

        TotalTime = other.TotalTime;
        StartTime = other.StartTime;
        IsRunning = true;
        hasElapsed = false;
    }

    public void OnResetStartTime(float time) => StartTime -= time;

    /// <summary>Whether the timer is running and its time is up.</summary>
    public bool IsOK()
    {
        if (!IsRunning) return false;

        hasElapsed |= TotalTime <= Elapsed;
        return hasElapsed;
    }

    public float Percent() => TotalTime == 0 ? 1 : Math.Clamp(Elapsed / TotalTime, 0, 1);

    /// <summary>Returns the duration minus the seconds that have passed, or -1 if the timer isn't running.</summary>
    public float SurplusTime() => IsRunning ? TotalTime - Elapsed : -1;

    public float SurplusTimePercentage()
    {
        float left = SurplusTime();
        return left > 0 ? left / TotalTime : 0;
    }

    public void Stop() => IsRunning = false;
    public void Reset() => Start(TotalTime);

    public void SetTimeOK()
    {
        IsRunning = true;
        hasElapsed = true;
        StartTime = 0;
    }

    public void Clear()
    {
        IsRunning = false;
        hasElapsed = false;
        TotalTime = 0;
        StartTime = 0;
    }

    public void ShowTimeInfo() => D.Error($"{StartTime}    开始时间  持续时间 {TotalTime}");
}
