namespace Platform;

/// <summary>
/// A sequence of steps. Code that waits for it continues as soon as it ends. After <see cref="Stop"/>, that may take until the next frame.
/// </summary>
public sealed class Routine : Wait
{
    IEnumerator steps;

    /// <summary>The enclosing steps, which continue when the current ones have ended.</summary>
    Stack<IEnumerator>? outer;

    /// <summary>The routines that wait for this one.</summary>
    List<Routine>? followers;

    Wait awaited = NextFrame;
    WaitStart since;

    internal Routine(IEnumerator steps) => this.steps = steps;

    /// <summary>Whether the routine has finished, thrown an exception or been stopped.</summary>
    public bool IsDone { get; private set; }

    public void Stop() => IsDone = true;

    internal override bool IsOver(in WaitStart start) => IsDone;

    internal void Start()
    {
        Waiters.Add(this);
        Advance();
    }

    internal void ResumeIfDue()
    {
        if (IsDone || since.Frame == Clock.Frame) return;

        try
        {
            if (awaited.IsOver(since)) Advance();
        }
        catch (Exception exception)
        {
            Log.Error(exception);
            Stop();
        }
    }

    internal void ResumeAtEndOfFrame()
    {
        if (awaited == EndOfFrame) Advance();
    }

    void Advance()
    {
        try
        {
            if (RunToNextWait()) return;
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }

        IsDone = true;
        if (followers == null) return;

        foreach (var follower in followers)
            if (follower.awaited == this) follower.Advance();
        followers = null;
    }

    bool RunToNextWait()
    {
        while (!IsDone)
        {
            if (!steps.MoveNext())
            {
                if (outer is not { Count: > 0 }) return false;

                steps = outer.Pop();
            }
            else if (steps.Current is IEnumerator inner)
            {
                (outer ??= []).Push(steps);
                steps = inner;
            }
            else
            {
                awaited = steps.Current as Wait ?? NextFrame;
                since = WaitStart.Now;
                if (awaited is Routine { IsDone: false } leader) (leader.followers ??= []).Add(this);
                return true;
            }
        }

        return false;
    }
}
