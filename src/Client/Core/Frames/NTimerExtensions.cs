using Timer = Skeln.NTimer.Timer;

namespace Skeln;

/// <summary>What the holder of a timer can do with it. It can be started again whatever its state.</summary>
public static class NTimerExtensions
{
    public static void StartCountdown(this Timer timer, float second, Action? callback)
    {
        timer.EndTime = second;
        timer.IsRepeat = false;
        timer.CallBack = callback;
        timer.Restart();
    }

    public static void StartTick(this Timer timer, float second, float interval, Action? callback)
    {
        timer.EndTime = second;
        timer.Interval = interval;
        timer.IsRepeat = true;
        timer.CallBack = callback;
        timer.Restart();
    }

    /// <summary>Fires first after <paramref name="delay"/>, then every <paramref name="interval"/>.</summary>
    public static void StartTick(this Timer timer, float second, float interval, float delay, Action? callback)
    {
        timer.Delay = delay;
        timer.StartTick(second, interval, callback);
    }

    /// <summary>Goes on from where it was paused.</summary>
    public static void Start(this Timer timer)
    {
        timer.IsDestroyed = false;
        timer.Active = true;
        NTimer.PendingAdd(timer);
    }

    public static void Pause(this Timer timer) => timer.Active = false;

    /// <summary>Pauses and rewinds.</summary>
    public static void Stop(this Timer timer)
    {
        timer.Pause();
        timer.Time = 0;
        timer.IntervalTime = 0;
        NTimer.PendingRemove(timer);
    }

    public static void Restart(this Timer timer)
    {
        timer.Stop();
        timer.Start();
    }

    /// <summary>Stops and lets go of the callback.</summary>
    public static void Destroy(this Timer timer)
    {
        timer.Stop();
        timer.CallBack = null;
        timer.IsDestroyed = true;
    }

    /// <summary>
    /// Seconds until it fires next; -1 while it isn't running. As long as a tick waits for its first delay, that is added to the interval.
    /// </summary>
    public static float RemainingTime(this Timer timer) => timer switch
    {
        { Active: false } => -1,
        { IsRepeat: true } => timer.Interval + timer.Delay - timer.IntervalTime,
        _ => timer.EndTime - timer.Time,
    };

    public static string ToDebugString(this Timer timer) => FormattableString.Invariant($"""

        -----------------------------
        [ID]            {timer.ID}
        [Time]          {timer.Time}
        [End Time]      {timer.EndTime}
        [Interval]      {timer.Interval}
        [Interval Time] {timer.IntervalTime}
        [Callback]      {timer.CallBack}
        [Is Repeat]     {timer.IsRepeat}
        [Active]        {timer.Active}
        [Delay]         {timer.Delay}
        -----------------------------

        """).ReplaceLineEndings("\n" + new string(' ', 12));
}
