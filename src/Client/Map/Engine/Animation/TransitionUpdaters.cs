namespace Skeln.Map;

/// <summary>Handles the change from one state of a baked figure to the next. All times are in seconds.</summary>
public interface ICustomAnimatorStateTransitionUpdater
{
    CustomAnimationState? currentState { get; }

    /// <summary>The state that the figure is changing to, if any.</summary>
    CustomAnimationState? nextState { get; }

    /// <summary>Progress of the blend, from 0 to 1.</summary>
    float normalizedDurationRatio { get; }

    int currentStateFrameInTransitionDuration { get; }
    int nextStateFrameInTransitionDuration { get; }
    bool IsInTransition { get; }

    /// <summary>Called once per frame.</summary>
    void Update(float speed, CustomAnimationStateMachine stateMachine);

    /// <param name="curStateTransitionStartTime">Playback position of the current clip at the start of the transition.</param>
    void SetState(
        CustomAnimationState state, float nextStateStartOffset, float transitionDuration, float curStateTransitionStartTime,
        InterruptionType interruptionType);
}

/// <summary>Switches to the next clip without blending.</summary>
public sealed class CustomAnimatorSimpleStateTransitionUpdater(CustomAnimationState? initState) : ICustomAnimatorStateTransitionUpdater
{
    float nextStateStartOffset;

    public CustomAnimationState? currentState { get; private set; } = initState;
    public CustomAnimationState? nextState { get; private set; }
    public float normalizedDurationRatio => 0;
    public int currentStateFrameInTransitionDuration => 0;
    public int nextStateFrameInTransitionDuration => 0;
    public bool IsInTransition => false;

    public void SetState(
        CustomAnimationState state, float nextStateStartOffset, float transitionDuration, float curStateTransitionStartTime,
        InterruptionType interruptionType)
    {
        this.nextStateStartOffset = nextStateStartOffset;
        GoTo(state);
    }

    public void Update(float speed, CustomAnimationStateMachine stateMachine)
    {
        SwitchToNextState();
        if (currentState?.Update(speed, useBlending: false, stateMachine, out _, out _) is not { } target)
            return;

        nextStateStartOffset = 0;
        GoTo(target);
    }

    /// <summary>Changes the state at the next update, or at once if another change was already pending.</summary>
    void GoTo(CustomAnimationState state)
    {
        bool isSecond = nextState != null;
        if (isSecond || state != currentState) nextState = state;
        if (isSecond) SwitchToNextState();
    }

    void SwitchToNextState()
    {
        if (nextState == null) return;

        currentState?.Reset(0);
        currentState = nextState;
        currentState.Reset(nextStateStartOffset);
        nextState = null;
    }
}

/// <summary>Fades one clip into the next. A request during the blend either waits or ends it at once.</summary>
public class CustomAnimatorBlendStateTransitionUpdater(CustomAnimationState? initState) : ICustomAnimatorStateTransitionUpdater
{
    Phase phase;
    float transitionDuration;

    /// <summary>How long the current blend has been running.</summary>
    float durationTimer;

    // Playback position of each clip when the blend began.
    float currentStateTransitionStartTime;
    float nextStateTransitionStartTime;

    /// <summary>The request that waits for the end of the blend, with the duration of its own blend.</summary>
    (CustomAnimationState State, float Duration)? waiting;

    /// <summary>After <see cref="Done"/>, the next update changes the state.</summary>
    enum Phase { Idle, Blending, Done }

    public CustomAnimationState? currentState { get; private set; } = initState;
    public CustomAnimationState? nextState { get; private set; }
    public float normalizedDurationRatio => transitionDuration == 0 ? 0 : durationTimer / transitionDuration;
    public int currentStateFrameInTransitionDuration => FrameOf(currentState, currentStateTransitionStartTime);
    public int nextStateFrameInTransitionDuration => FrameOf(nextState, nextStateTransitionStartTime);
    public bool IsInTransition => phase != Phase.Idle;

    protected bool IsBlending => phase == Phase.Blending;

    /// <summary>Whether a request for the state that is already playing blends into it again. Otherwise, it restarts at once.</summary>
    protected virtual bool CanBlendIntoSelf => false;

    public void SetState(
        CustomAnimationState state, float nextStateStartOffset, float transitionDuration, float curStateTransitionStartTime,
        InterruptionType interruptionType)
    {
        // Even a request that has to wait changes the duration of the running blend.
        this.transitionDuration = transitionDuration;
        currentStateTransitionStartTime = curStateTransitionStartTime;
        waiting = MustWait(state, interruptionType) ? (state, transitionDuration) : null;
        if (waiting != null) return;

        nextState = state;
        if (phase == Phase.Idle && (state != currentState || CanBlendIntoSelf))
        {
            nextStateTransitionStartTime = nextStateStartOffset;
            phase = Phase.Blending;
            durationTimer = 0;
            return;
        }

        SwitchToNextState();
    }

    public void Update(float speed, CustomAnimationStateMachine stateMachine)
    {
        switch (phase)
        {
            case Phase.Done:
                SwitchToNextState();
                ApplyWaitingState(stateMachine.interruptionType);
                break;

            case Phase.Blending:
                durationTimer = MathF.Min(durationTimer + Clock.Delta, transitionDuration);
                if (durationTimer >= transitionDuration) phase = Phase.Done;
                break;

            default:
                if (currentState?.Update(speed, useBlending: true, stateMachine, out float duration, out float startTime) is { } target)
                    SetState(target, 0, duration, startTime, stateMachine.interruptionType);
                break;
        }
    }

    /// <summary>Whether the request has to wait for the end of the blend.</summary>
    protected virtual bool MustWait(CustomAnimationState state, InterruptionType interruptionType) => false;

    void ApplyWaitingState(InterruptionType interruptionType)
    {
        if (waiting is var (state, duration)) SetState(state, 0, duration, currentState!.currentTime, interruptionType);
    }

    void SwitchToNextState()
    {
        phase = Phase.Idle;
        currentState?.Reset(0);
        currentState = nextState;
        currentState?.Reset(transitionDuration + nextStateTransitionStartTime);
        nextState = null;
        transitionDuration = 0;
    }

    /// <summary>During a blend, each clip stops at its last frame.</summary>
    int FrameOf(CustomAnimationState? state, float startTime) =>
        state == null ? 0 : Math.Min(state.GetFrame(startTime + durationTimer), state.animInfo.totalFrames - 1);
}

/// <summary>Can make a request during a blend wait until the blend ends. If there are several, only the last one is kept.</summary>
public sealed class CustomAnimatorBlendStateTransitionUpdaterWithInterruption(CustomAnimationState? initState)
    : CustomAnimatorBlendStateTransitionUpdater(initState)
{
    protected override bool CanBlendIntoSelf => true;

    protected override bool MustWait(CustomAnimationState state, InterruptionType interruptionType) =>
        IsBlending && interruptionType == InterruptionType.WaitUntilFinishTransition && state != currentState;
}
