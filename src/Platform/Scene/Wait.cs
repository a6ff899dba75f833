using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>What a routine may yield and an async method may await.</summary>
public abstract class Wait
{
    /// <summary>The same as yield return null.</summary>
    public static Wait NextFrame { get; } = new Timed(0, real: true);

    /// <summary>Waits until this frame is drawn.</summary>
    public static Wait EndOfFrame { get; } = new Condition(() => false); // The end of the frame itself resumes whoever waits for it.

    /// <summary>Waits for game time. The object may be kept and shared.</summary>
    public static Wait Seconds(float seconds) => new Timed(seconds, real: false);

    public static Wait RealSeconds(float seconds) => new Timed(seconds, real: true);

    /// <summary>Asked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new Condition(condition);

    /// <summary>Lets an async method await this.</summary>
    public Awaiter GetAwaiter() => new(this);

    /// <summary>Asked once a frame, from the frame after the waiting began.</summary>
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

/// <summary>When somebody began to wait.</summary>
readonly record struct WaitStart(int Frame, double Time, double RealTime)
{
    public static WaitStart Now => new(Clock.Frame, Clock.ExactTime, Clock.ExactRealTime);
}
