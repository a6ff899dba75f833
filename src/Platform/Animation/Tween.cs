namespace Platform;

/// <summary>
/// A change over time. It starts by itself at the next animation step, from the value that it finds when its delay is over, and ends
/// quietly with its target. Unless told otherwise it slows down towards its end and counts game time.
/// </summary>
public partial class Tween : Wait
{
    const float NotShown = -1;

    static readonly List<Tween> running = [];

    readonly EngineObject? target;
    readonly Func<Action<float>> begin;

    /// <summary>How many seconds it takes to play once.</summary>
    readonly float passLength;

    /// <summary>Shows a share of the change. It is made when the delay is over.</summary>
    Action<float>? show;

    Action? ended;
    Ease ease;
    Curve? curve;
    float delay;

    /// <summary>Seconds since the start.</summary>
    float time;

    /// <summary>The moment that was shown last.</summary>
    float shown = NotShown;

    /// <summary>How many times it plays; below 0 for ever.</summary>
    int passes = 1;

    /// <summary>Which of these times is under way, from 0.</summary>
    int pass;

    /// <summary>Every second time is the way back.</summary>
    bool back;

    bool unscaled;

    /// <summary>The tween is part of a chain, which shows it.</summary>
    bool chained;

    Tween(EngineObject? target, float seconds, Func<Action<float>> begin)
    {
        this.target = target;
        passLength = Math.Max(0, seconds);
        this.begin = begin;
        running.Add(this);
    }

    /// <summary>Whether the tween has ended or was killed.</summary>
    public bool IsDone { get; private set; }

    /// <summary>A tween that only takes time: a gap in a chain or, with OnEnd, a call in it.</summary>
    public static Tween Pause(float seconds) => new(null, seconds, () => _ => { });

    /// <summary>Kills the tweens of the target; of a scene object also those of its components. OnEnd doesn't run.</summary>
    public static void KillAll(EngineObject target)
    {
        foreach (var tween in running)
            if (tween.Changes(target)) tween.Kill();
    }

    /// <summary>Stops it where it is. OnEnd doesn't run.</summary>
    public virtual void Kill() => IsDone = true;

    /// <summary>Jumps to the end and runs OnEnd. An endless tween is only killed.</summary>
    public void Complete()
    {
        if (!IsDone && !HasLostTarget && float.IsFinite(Length)) ShowAt(Length);
        Kill();
    }

    public Tween Ease(Ease ease)
    {
        this.ease = ease;
        curve = null;
        return this;
    }

    /// <summary>The whole curve is stretched over the tween's time.</summary>
    public Tween Ease(Curve curve)
    {
        this.curve = curve;
        return this;
    }

    public Tween Delay(float seconds)
    {
        delay = Math.Max(0, seconds);
        return this;
    }

    /// <summary>Runs while the game is paused, too.</summary>
    public Tween Unscaled()
    {
        unscaled = true;
        return this;
    }

    public Tween OnEnd(Action action)
    {
        ended += action;
        return this;
    }

    /// <summary>Plays that many times in all, below 0 for ever. Back: every second time is the way back.</summary>
    public Tween Repeat(int times = -1, bool back = false)
    {
        passes = times == 0 ? 1 : times;
        this.back = back;
        return this;
    }

    internal override bool IsOver(in WaitStart start) => IsDone;

    internal static void StepAll()
    {
        for (int i = 0, count = running.Count; i < count; i++) running[i].Step();
        running.RemoveAll(static tween => tween.IsDone || tween.chained);
    }

    internal static void Reset() => running.Clear();

    float Length => passes < 0 ? float.PositiveInfinity : delay + passLength * passes;

    private protected virtual bool HasLostTarget => target is not null && target == null;

    private protected virtual bool Changes(EngineObject thing) =>
        ReferenceEquals(target, thing) || (target is Component part && ReferenceEquals(part.SceneObject, thing));

    void Step()
    {
        if (IsDone || chained) return;
        if (HasLostTarget)
        {
            Kill();
            return;
        }

        time += unscaled ? Clock.RealDelta : Clock.Delta;
        try
        {
            ShowAt(time);
        }
        catch (Exception exception)
        {
            Kill();
            Log.Error(exception);
        }
    }

    void ShowAt(float moment)
    {
        moment = Math.Min(moment, Length);
        if (moment == shown || IsDone) return;

        shown = moment;
        if (moment < delay && show == null) return;

        show ??= begin();
        bool isOver = moment == Length;
        float done = isOver ? passes : PassesAt(moment);
        int now = isOver ? passes - 1 : (int)done;
        if (now > pass) EndPass();
        pass = now;
        Show(done - pass);
        if (!isOver || IsDone) return;

        if (!chained) Kill();
        ended?.Invoke();
    }

    /// <summary>How many times it has been played at that moment, in parts too.</summary>
    float PassesAt(float moment) => passLength > 0 ? Math.Max(0, moment - delay) / passLength : 0;

    void Show(float share)
    {
        if (back && pass % 2 == 1) share = 1 - share;
        show!(curve?.At(share * curve.End) ?? ease.At(share));
    }

    /// <summary>Called when one time is over and the next has begun, before that is shown.</summary>
    private protected virtual void EndPass()
    {
    }

    /// <summary>Shows it as it was before its start, if it has begun.</summary>
    void TakeBack()
    {
        if (shown == NotShown) return;

        shown = NotShown;
        pass = 0;
        if (show != null && !IsDone) Show(0);
    }
}
