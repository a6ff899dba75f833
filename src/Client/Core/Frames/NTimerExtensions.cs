using Timer = Skeln.NTimer.Timer;

namespace Skeln;

/// <summary>Controls for timers that belong to the caller. Any of them can be restarted, except by its own last callback.</summary>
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

    /// <summary>
    /// Fires for the first time after <paramref name="delay"/> seconds if that is above 0 and shorter than the interval, then every
    /// <paramref name="interval"/> seconds.
    /// </summary>
    public static void StartTick(this Timer timer, float second, float interval, float delay, Action? callback)
    {
        timer.Delay = delay;
        timer.StartTick(second, interval, callback);
    }

    /// <summary>Starts the timer, or resumes it after a pause.</summary>
    public static void Start(this Timer timer)
    {
        timer.IsDestroyed = false;
        timer.Active = true;
        NTimer.PendingAdd(timer);
    }

    public static void Pause(this Timer timer) => timer.Active = false;

    /// <summary>Pauses the timer and resets its time.</summary>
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

    /// <summary>Stops the timer and releases its callback.</summary>
    public static void Destroy(this Timer timer)
    {
        timer.Stop();
        timer.CallBack = null;
        timer.IsDestroyed = true;
    }

    /// <summary>
    /// Returns the seconds until the timer fires next; -1 if it isn't running. For a repeating timer with a delay, the result is too high
    /// until it has fired once.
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
