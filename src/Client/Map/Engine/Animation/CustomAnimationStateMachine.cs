/*
 * Holds the states and parameters of one figure and turns requests into changes of state. Play,
 * the parameter setters and CheckTransition all end in SetState, which passes the target to the
 * current updater; the updater also owns the current and next state and is advanced by Update once
 * per frame. There are two kinds of updater, one that blends clips and one that doesn't, and
 * Update swaps them when the effective blending setting changes. While states play, they call back
 * into this class to read parameters and to report events.
 */
namespace Skeln.Map;

/// <summary>What happens to a request that arrives while one clip fades into another.</summary>
public enum InterruptionType { PlayNextAnimationImmediatly, WaitUntilFinishTransition }

/// <summary>Whether clips are blended. Off keeps the setting with which each figure was baked; the others override it.</summary>
public enum GlobalAnimationBlendingState { Off, EnableAnimationBlending, DisableAnimationBlending }

/// <summary>Plays the states of a baked figure. An updater handles the change from one state to the next.</summary>
public sealed class CustomAnimationStateMachine
{
    readonly CustomAnimationState[] allStates;
    readonly AnimationParameterInfo[] activeParameters;
    readonly bool useAnimationBlendingWhenBaking;
    ICustomAnimatorStateTransitionUpdater stateTransitionUpdater = null!;
    Action<string, int>? intEventCallback;
    Action<string, string>? stringEventCallback;
    Action<string, float>? floatEventCallback;

    public CustomAnimationStateMachine(BakedAnimationData data)
    {
        useAnimationBlendingWhenBaking = data.useAnimationBlending;
        // Copies each parameter, because the setters and used-up triggers change the values, and
        // the baked data must keep its defaults.
        activeParameters = Array.ConvertAll(data.parameterInfo, parameter => parameter with { });
        allStates = Array.ConvertAll(data.animationStateInfo, state =>
            new CustomAnimationState(state, data.animationInfo[state.animationIndex]));
        // Needs the complete array, since each state looks up the targets of its transitions by
        // name through GetState.
        foreach (var state in allStates) state.PostInit(this);

        // The first state is the initial one, so the data must contain at least one.
        ChangeAnimationBlendStateTransitionUpdater(data.useAnimationBlending, allStates[0]);
    }

    public InterruptionType interruptionType { get; set; } = InterruptionType.WaitUntilFinishTransition;
    public float speed { get; set; } = 1;
    public bool enableAnimationBlendingNow { get; private set; }
    /// <summary>
    /// The live parameters, not copies. A value written directly here takes effect at the next
    /// check, whereas the setters check at once.
    /// </summary>
    public AnimationParameterInfo[] parameters => activeParameters;
    public CustomAnimationState[] states => allStates;
    public CustomAnimationState? currentState => stateTransitionUpdater.currentState;
    public CustomAnimationState? nextState => stateTransitionUpdater.nextState;
    public bool IsInTransitionDuration => stateTransitionUpdater.IsInTransition;

    /// <summary>Progress of the blend from one clip to the next, from 0 to 1.</summary>
    public float normalizedDurationRatio => stateTransitionUpdater.normalizedDurationRatio;

    public int currentStateFrameInTransitionDuration => stateTransitionUpdater.currentStateFrameInTransitionDuration;
    public int nextStateFrameInTransitionDuration => stateTransitionUpdater.nextStateFrameInTransitionDuration;

    /// <summary>Both times are fractions of the new state's length.</summary>
    public void Play(string stateName, float normalizedStartOffset = 0, float normalizedTransitionDuration = 0)
    {
        if (Find(stateName) is { } state)
        {
            // With a clip of 2 seconds, an offset of 0.5 starts it at 1 second and a duration of
            // 0.25 blends for 0.5 seconds.
            SetState(state, normalizedStartOffset * state.animInfo.lengthInSeconds,
                normalizedTransitionDuration * state.animInfo.lengthInSeconds);
        }
    }

    /// <summary>Both times are in seconds.</summary>
    public void PlayInFixedTime(string stateName, float startOffset, float fixedTransitionDuration)
    {
        if (Find(stateName) is { } state) SetState(state, startOffset, fixedTransitionDuration);
    }

    /// <summary>
    /// If several states share a name, the first one wins. Unlike Find, this logs nothing for an
    /// unknown name.
    /// </summary>
    public CustomAnimationState? GetState(string stateName) => Array.Find(allStates, state => state.name == stateName);
    public CustomAnimationState? GetState(int stateHash) => Array.Find(allStates, state => state.id == stateHash);
    public bool HasState(int stateHash) => GetState(stateHash) != null;
    /// <summary>
    /// During a transition this is true for both the state being left and the one being entered.
    /// </summary>
    public bool IsPlayingAnimation(string stateName) => currentState?.name == stateName || nextState?.name == stateName;

    /// <summary>The names of the clips, in the order of the states.</summary>
    public string[] GetAnimationNames() => Array.ConvertAll(allStates, state => state.animInfo.clipName);

    // A new value may cause a transition. Parameters that are unknown or of another type are ignored.

    public void SetBool(string name, bool value)
    {
        // An unchanged value returns early and so causes no check. A changed one is checked
        // immediately, so a transition can be requested in the middle of a clip even without
        // blending, provided its exit time allows it.
        if (FindParameter(name, AnimationParameterType.Bool) is not { } parameter || parameter.defaultBool == value) return;

        parameter.defaultBool = value;
        CheckTransition();
    }

    public void SetInteger(string name, int value)
    {
        if (FindParameter(name, AnimationParameterType.Int) is not { } parameter || parameter.defaultInt == value) return;

        parameter.defaultInt = value;
        CheckTransition();
    }

    public void SetFloat(string name, float value)
    {
        // Compares with the stored value, which a skipped call leaves as it was. Small steps
        // therefore add up until the difference is large enough to be stored.
        if (FindParameter(name, AnimationParameterType.Float) is not { } parameter || Utils.Approximately(parameter.defaultFloat, value))
            return;

        parameter.defaultFloat = value;
        CheckTransition();
    }

    public void SetTrigger(string name)
    {
        // Setting a trigger that is already set does nothing. It stays set until a transition uses
        // it up or ResetTrigger clears it.
        if (FindParameter(name, AnimationParameterType.Trigger) is not { defaultBool: false } parameter) return;

        parameter.defaultBool = true;
        CheckTransition();
    }

    /// <summary>
    /// Checks no transition, so a condition that requires the trigger to be unset is noticed only
    /// at the next check.
    /// </summary>
    public void ResetTrigger(string name) => FindParameter(name, AnimationParameterType.Trigger)?.defaultBool = false;
    public bool GetBool(string name) => FindParameter(name, AnimationParameterType.Bool)?.defaultBool ?? false;
    public int GetInteger(string name) => FindParameter(name, AnimationParameterType.Int)?.defaultInt ?? 0;
    public float GetFloat(string name) => FindParameter(name, AnimationParameterType.Float)?.defaultFloat ?? 0;

    /// <summary>
    /// Looks at the name only, not the type. Transitions and state speeds use the result without a
    /// null check, so the parameters they name must exist in the baked data.
    /// </summary>
    public AnimationParameterInfo? GetActiveParameter(string name)
    {
        // A plain loop, because transitions can call this every frame.
        foreach (var parameter in activeParameters)
            if (parameter.name == name) return parameter;

        return null;
    }

    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison rejects both ends of
    /// the range.
    /// </summary>
    public AnimationParameterInfo? GetParameter(int index) => (uint)index < activeParameters.Length ? activeParameters[index] : null;

    /// <summary>Called once per frame.</summary>
    /// <returns>Whether clip blending has just been switched on or off.</returns>
    public bool Update(GlobalAnimationBlendingState state)
    {
        bool blends = IsAnimationBlendingEnabledNow(state);
        bool hasChanged = blends != enableAnimationBlendingNow;
        // Comes before the updater runs, so that this frame is already played with the new
        // setting. The new updater takes over the current state.
        if (hasChanged) ChangeAnimationBlendStateTransitionUpdater(blends, currentState);
        stateTransitionUpdater.Update(speed, this);
        return hasChanged;
    }

    /// <summary>Requests the next state if a transition can be taken.</summary>
    /// <returns>Whether there was such a transition.</returns>
    public bool CheckTransition()
    {
        // A match has already reset its triggers by the time this returns, so calling it is more
        // than a query.
        if (currentState?.CheckTransition(this, out float duration) is not { } target) return false;

        // The target starts at the beginning of its clip.
        SetState(target, 0, duration);
        return true;
    }

    /// <summary>
    /// Stops only the current state's clock and events. The setters can still request a transition
    /// meanwhile, and resetting a state also ends its pause.
    /// </summary>
    public void Pause() => currentState?.Pause();
    public void Resume() => currentState?.Resume();

    public bool IsAnimationBlendingEnabledNow(GlobalAnimationBlendingState state) => state switch
    {
        GlobalAnimationBlendingState.EnableAnimationBlending => true,
        GlobalAnimationBlendingState.DisableAnimationBlending => false,
        _ => useAnimationBlendingWhenBaking,
    };

    /// <summary>Switches clip blending on or off. A transition in progress is dropped.</summary>
    public void ChangeAnimationBlendStateTransitionUpdater(bool enable, CustomAnimationState? initState)
    {
        // Must change together with the updater, because Update compares this flag to decide
        // whether a swap is needed.
        enableAnimationBlendingNow = enable;
        stateTransitionUpdater = enable
            ? new CustomAnimatorBlendStateTransitionUpdaterWithInterruption(initState)
            : new CustomAnimatorSimpleStateTransitionUpdater(initState);
    }

    /// <summary>
    /// Replaces all three callbacks at once, so a null removes the one registered before.
    /// </summary>
    public void RegisterAnimationEventCallback(
        Action<string, string>? stringEventCallback, Action<string, int>? intEventCallback, Action<string, float>? floatEventCallback)
    {
        this.stringEventCallback = stringEventCallback;
        this.intEventCallback = intEventCallback;
        this.floatEventCallback = floatEventCallback;
    }

    public void UnregisterAnimationEventCallback() => RegisterAnimationEventCallback(null, null, null);
    public void UnregisterAnimationIntEventCallback() => intEventCallback = null;
    public void UnregisterAnimationFloatEventCallback() => floatEventCallback = null;
    public void UnregisterAnimationStringEventCallback() => stringEventCallback = null;

    /// <summary>
    /// Each registered callback receives every event, with the value of its own type. A state calls
    /// this before it checks its transitions, so a callback that sets a parameter can request a
    /// change of state ahead of that check.
    /// </summary>
    public void TriggerEventCallback(AnimationEventInfo happened)
    {
        intEventCallback?.Invoke(happened.functionName, happened.intParameter);
        stringEventCallback?.Invoke(happened.functionName, happened.stringParameter);
        floatEventCallback?.Invoke(happened.functionName, happened.floatParameter);
    }

    /// <summary>
    /// Also passes the playback position at which the old state is left, or 0 if there is none.
    /// </summary>
    void SetState(CustomAnimationState state, float startOffset, float transitionDuration) =>
        stateTransitionUpdater.SetState(state, startOffset, transitionDuration, currentState?.currentTime ?? 0, interruptionType);

    /// <summary>
    /// Treats a parameter of another type like an unknown one, which is why the setters ignore it
    /// and the getters return false or 0.
    /// </summary>
    AnimationParameterInfo? FindParameter(string name, AnimationParameterType type) =>
        GetActiveParameter(name) is { } parameter && parameter.type == type ? parameter : null;

    CustomAnimationState? Find(string stateName)
    {
        var state = GetState(stateName);
        if (state == null) Log.Error($"animation state {stateName} not found!");
        return state;
    }
}
