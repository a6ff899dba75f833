using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Something that a routine can yield and an async method can await.</summary>
public abstract class Wait
{
    /// <summary>The same as yielding null.</summary>
    public static Wait NextFrame { get; } = new Timed(0, real: true);

    /// <summary>Waits until the current frame has been drawn.</summary>
    public static Wait EndOfFrame { get; } = new Condition(() => false); // Resumed by ResumeAtEndOfFrame.

    /// <summary>Waits for game time. The object may be stored and shared.</summary>
    public static Wait Seconds(float seconds) => new Timed(seconds, real: false);

    public static Wait RealSeconds(float seconds) => new Timed(seconds, real: true);

    /// <summary>The condition is checked once per frame.</summary>
    public static Wait Until(Func<bool> condition) => new Condition(condition);

    /// <summary>Lets an async method await this.</summary>
    public Awaiter GetAwaiter() => new(this);

    /// <summary>Checked once per frame, starting with the frame after the wait began.</summary>
    internal abstract bool IsOver(in WaitStart start);

    public readonly struct Awaiter(Wait wait) : INotifyCompletion
    {
        public bool IsCompleted => wait is Loading { IsDone: true } or Routine { IsDone: true };

        public void OnCompleted(Action continuation) => Waiters.Add(wait, continuation);

        public void GetResult()
        {
            if (wait is Loading { Error: { } error }) throw new LoadingException(error);
        }
    }

    sealed class Timed(float seconds, bool real) : Wait
    {
        internal override bool IsOver(in WaitStart start) =>
            real ? Clock.HasReachedReal(start.RealTime + seconds) : Clock.HasReached(start.Time + seconds);
    }

    sealed class Condition(Func<bool> holds) : Wait
    {
        internal override bool IsOver(in WaitStart start) => holds();
    }
}

/// <summary>The time when a wait began.</summary>
readonly record struct WaitStart(int Frame, double Time, double RealTime)
{
    public static WaitStart Now => new(Clock.Frame, Clock.ExactTime, Clock.ExactRealTime);
}
