namespace Platform;

/// <summary>
/// A change over time. It starts automatically in the next animation step, takes its start value when its delay is over, and ends silently
/// if its target is destroyed. By default, it slows down towards the end and runs on game time.
/// </summary>
public partial class Tween : Wait
{
    const float NotShown = -1;

    static readonly List<Tween> running = [];

    readonly EngineObject? target;
    readonly Func<Action<float>> begin;

    /// <summary>Duration of one pass in seconds.</summary>
    readonly float passLength;

    /// <summary>Shows the change for an eased progress, which may be outside 0 to 1. Created when the delay is over.</summary>
    Action<float>? show;

    Action? ended;
    Ease ease;
    Curve? curve;
    float delay;

    /// <summary>Seconds since the start.</summary>
    float time;

    /// <summary>The time that was last shown.</summary>
    float shown = NotShown;

    /// <summary>Number of passes; negative for endless.</summary>
    int passes = 1;

    /// <summary>Index of the current pass.</summary>
    int pass;

    /// <summary>Whether every second pass runs backward.</summary>
    bool back;

    bool unscaled;

    /// <summary>Whether the tween is part of a chain, which then updates it.</summary>
    bool chained;

    Tween(EngineObject? target, float seconds, Func<Action<float>> begin)
    {
        this.target = target;
        passLength = Math.Max(0, seconds);
        this.begin = begin;
        running.Add(this);
    }

    /// <summary>Whether the tween has ended or was killed. The steps of a chain end with the whole chain.</summary>
    public bool IsDone { get; private set; }

    /// <summary>A tween that only takes time. In a chain it makes a gap or, with OnEnd, a call.</summary>
    public static Tween Pause(float seconds) => new(null, seconds, () => _ => { });

    /// <summary>Kills all tweens of the target; for a scene object, also those of its components. OnEnd isn't called.</summary>
    public static void KillAll(EngineObject target)
    {
        foreach (var tween in running)
            if (tween.Affects(target)) tween.Kill();
    }

    /// <summary>Stops the tween where it is. OnEnd isn't called.</summary>
    public virtual void Kill() => IsDone = true;

    /// <summary>Jumps to the end and calls OnEnd. An endless tween is only killed.</summary>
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

    /// <summary>Stretches the whole curve over each pass.</summary>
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

    /// <summary>Makes the tween run in real time, even while the game is paused.</summary>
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

    /// <summary>
    /// Sets the total number of passes; negative for endless. With <paramref name="back"/>, every second pass runs backward.
    /// </summary>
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

    private protected virtual bool Affects(EngineObject other) =>
        ReferenceEquals(target, other) || (target is Component part && ReferenceEquals(part.SceneObject, other));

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

    /// <summary>Number of passes completed at that time, including fractions.</summary>
    float PassesAt(float moment) => passLength > 0 ? Math.Max(0, moment - delay) / passLength : 0;

    void Show(float share)
    {
        if (back && pass % 2 == 1) share = 1 - share;
        show!(curve?.At(share * curve.End) ?? ease.At(share));
    }

    /// <summary>Called between two passes, before the new one is shown.</summary>
    private protected virtual void EndPass()
    {
    }

    /// <summary>Restores the state before the tween's start, if it has started.</summary>
    void Revert()
    {
        if (shown == NotShown) return;

        shown = NotShown;
        pass = 0;
        if (show != null && !IsDone) Show(0);
    }
}
