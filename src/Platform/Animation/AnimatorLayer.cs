namespace Platform;

/// <summary>One state machine of an animator.</summary>
sealed class AnimatorLayer
{
    readonly Animator animator;
    readonly StateRule[] states;

    /// <summary>Previous states that are being played backward to undo their effect.</summary>
    readonly List<Run> reverting = [];

    Run? current;

    /// <summary>The state that is being blended in.</summary>
    Run? next;

    /// <summary>Duration of the blend in seconds.</summary>
    float fadeLength;

    /// <summary>Seconds since the blend began.</summary>
    float fadeTime;

    /// <summary>The state requested by code for the next step. Fade and From are fractions of its length.</summary>
    (StateRule State, float Fade, float From)? asked;

    public AnimatorLayer(Animator animator, AnimatorController controller, int number)
    {
        this.animator = animator;
        states = [.. controller.States.Where(state => state.Layer == number)];
        var first = Array.Find(states, state => state.Name == controller.Start)
            ?? Array.Find(states, state => state.IsUnconditional);
        if (first != null) current = new(first, animator.SceneObject, 0);
    }

    public AnimatorState Current => current?.StateAt(1 - NextWeight) ?? default;
    public AnimatorState Next => next?.StateAt(NextWeight) ?? default;

    float NextWeight => next == null ? 0 : Math.Min(1, fadeTime / fadeLength);

    public void Ask(StateRule state, float fade, float from) => asked = (state, fade, from);

    public void Step(float seconds, bool valuesChanged)
    {
        if (asked is var (state, fade, from))
        {
            asked = null;
            Enter(state, fade, from);
        }
        else if (FindTransition(valuesChanged, byTrigger: true) is { } triggered)
        {
            animator.ConsumeTriggers(triggered);
            Enter(triggered, 0, 0);
        }
        else if (FindTransition(valuesChanged, byTrigger: false) is { } due)
        {
            // Without a trigger, a state may only follow itself if it waits for a state to end.
            bool isPlaying = due == (next ?? current)?.Rule;
            if (!isPlaying || due.After.Length > 0) Enter(due, 0, 0);
        }

        foreach (var run in reverting) run.Clip.Advance(seconds);
        reverting.RemoveAll(static run => !run.Clip.IsPlaying);
        current?.Advance(seconds, 1);
        if (next == null) return;

        fadeTime += seconds;
        next.Advance(seconds, NextWeight);
        if (fadeTime >= fadeLength) Replace(next);
    }

    /// <summary>Immediately undoes the states being played backward, and the current one if leaving it would do the same.</summary>
    public void Revert()
    {
        if (current is { Rule.Back: true }) reverting.Add(current);
        foreach (var run in reverting)
        {
            run.Clip.Time = 0;
            run.Clip.Show();
        }
    }

    // States that only depend on values are checked only when a value has changed. Otherwise they would override every call of Play.
    StateRule? FindTransition(bool valuesChanged, bool byTrigger)
    {
        var now = next ?? current;
        string name = now?.Rule.Name ?? "";
        foreach (var state in states)
        {
            bool comesFromHere = state.From.Length == 0 || state.From.Contains(name);
            if (state.IsUnconditional || !comesFromHere) continue;

            bool isReady = state.After.Length > 0
                ? state.After.Contains(name) && now!.HasEnded
                : valuesChanged || state.From.Length > 0;
            if (isReady && animator.Allows(state) && animator.IsTriggered(state) == byTrigger) return state;
        }

        return null;
    }

    void Enter(StateRule state, float fadeShare, float from)
    {
        if (next != null) Replace(next);
        reverting.RemoveAll(run => run.Rule == state);

        var run = new Run(state, animator.SceneObject, from);
        fadeLength = fadeShare * state.Clip.Length;
        fadeTime = 0;
        if (fadeLength > 0 && current != null)
            next = run;
        else
            Replace(run);
    }

    void Replace(Run run)
    {
        if (current is { Rule.Back: true } && current.Rule != run.Rule) reverting.Add(current.Reverse());
        current = run;
        next = null;
    }

    /// <summary>A state while it is being played.</summary>
    sealed class Run
    {
        float seconds;

        public Run(StateRule rule, SceneObject player, float from)
        {
            Rule = rule;
            seconds = from * rule.Clip.Length;
            Clip = new(rule.Clip, player, rule.On) { Speed = rule.Speed };
            Clip.Start(rule.Speed < 0 ? Clip.Length - seconds : seconds);
        }

        public StateRule Rule { get; }
        public ClipState Clip { get; }
        public bool HasEnded => seconds >= Clip.Length;

        public AnimatorState StateAt(float weight) => Clip.Length > 0
            ? new(Rule.Name, seconds / Clip.Length, Clip.Length, Rule.Clip, weight)
            : new(Rule.Name, 1, 0, clip: null, weight);

        public void Advance(float passed, float weight)
        {
            seconds += passed * Math.Abs(Rule.Speed);
            if (Clip.IsPlaying) Clip.Advance(passed, weight);
        }

        public Run Reverse()
        {
            Clip.Speed = -Math.Abs(Rule.Speed);
            Clip.Start(Math.Min(seconds, Clip.Length));
            return this;
        }
    }
}
