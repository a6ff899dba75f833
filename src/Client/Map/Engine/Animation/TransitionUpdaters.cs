namespace Skeln.Map;

/// <summary>How a baked figure gets from one state to the next. All times are seconds.</summary>
public interface ICustomAnimatorStateTransitionUpdater
{
    CustomAnimationState? currentState { get; }

    /// <summary>The state that it is changing to.</summary>
    CustomAnimationState? nextState { get; }

    /// <summary>How far the clips are mixed, from 0 to 1.</summary>
    float normalizedDurationRatio { get; }

    int currentStateFrameInTransitionDuration { get; }
    int nextStateFrameInTransitionDuration { get; }
    bool IsInTransition { get; }

    /// <summary>Called once a frame.</summary>
    void Update(float speed, CustomAnimationStateMachine stateMachine);

    /// <param name="curStateTransitionStartTime">How far the current clip had been played.</param>
    void SetState(
        CustomAnimationState state, float nextStateStartOffset, float transitionDuration, float curStateTransitionStartTime,
        InterruptionType interruptionType);
}

/// <summary>Changes the clip from one frame to the next, without a blend.</summary>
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

    /// <summary>Changes the state at the next update, or at once if another change was waiting for that.</summary>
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

/// <summary>Fades one clip into the next. A request that comes meanwhile ends the blend at once.</summary>
public class CustomAnimatorBlendStateTransitionUpdater(CustomAnimationState? initState) : ICustomAnimatorStateTransitionUpdater
{
    Phase phase;
    float transitionDuration;

    /// <summary>How long the clips have been mixed already.</summary>
    float durationTimer;

    // How far each clip had been played when the blend began.
    float currentStateTransitionStartTime;
    float nextStateTransitionStartTime;

    /// <summary>The request that waits for the end of the blend, and how long its own blend will take.</summary>
    (CustomAnimationState State, float Duration)? waiting;

    /// <summary>After <see cref="Done"/> the next update changes the state.</summary>
    enum Phase { Idle, Blending, Done }

    public CustomAnimationState? currentState { get; private set; } = initState;
    public CustomAnimationState? nextState { get; private set; }
    public float normalizedDurationRatio => transitionDuration == 0 ? 0 : durationTimer / transitionDuration;
    public int currentStateFrameInTransitionDuration => FrameOf(currentState, currentStateTransitionStartTime);
    public int nextStateFrameInTransitionDuration => FrameOf(nextState, nextStateTransitionStartTime);
    public bool IsInTransition => phase != Phase.Idle;

    protected bool IsBlending => phase == Phase.Blending;

    /// <summary>Whether a state that is asked for while it plays fades into its own beginning.</summary>
    protected virtual bool BlendsIntoItself => false;

    public void SetState(
        CustomAnimationState state, float nextStateStartOffset, float transitionDuration, float curStateTransitionStartTime,
        InterruptionType interruptionType)
    {
        // A request that has to wait sets the pace of the running blend, too.
        this.transitionDuration = transitionDuration;
        currentStateTransitionStartTime = curStateTransitionStartTime;
        waiting = MustWait(state, interruptionType) ? (state, transitionDuration) : null;
        if (waiting != null) return;

        nextState = state;
        if (phase == Phase.Idle && (state != currentState || BlendsIntoItself))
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
                TakeUpWaiting(stateMachine.interruptionType);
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

    void TakeUpWaiting(InterruptionType interruptionType)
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

    /// <summary>While clips are mixed, each stops at its last frame.</summary>
    int FrameOf(CustomAnimationState? state, float startTime) =>
        state == null ? 0 : Math.Min(state.GetFrame(startTime + durationTimer), state.animInfo.totalFrames - 1);
}

/// <summary>Lets a request that comes during a blend wait for the end of that. Of several the last counts.</summary>
public sealed class CustomAnimatorBlendStateTransitionUpdaterWithInterruption(CustomAnimationState? initState)
    : CustomAnimatorBlendStateTransitionUpdater(initState)
{
    protected override bool BlendsIntoItself => true;

    protected override bool MustWait(CustomAnimationState state, InterruptionType interruptionType) =>
        IsBlending && interruptionType == InterruptionType.WaitUntilFinishTransition && state != currentState;
}
