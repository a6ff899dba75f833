namespace Skeln.Map;

/// <summary>A state of a baked figure, with the playback position in its clip.</summary>
public sealed class CustomAnimationState(AnimationStateInfo stateInfo, AnimationInfo animInfo)
{
    readonly bool[] triggeredEvents = new bool[stateInfo.events.Length];
    CustomAnimStateTransition[] transitions = [];
    bool paused;

    /// <summary>The hash of the name.</summary>
    public int id { get; } = AnimationName.Hash(stateInfo.stateName);

    public string name => animStateInfo.stateName;
    public int animationIndex => animStateInfo.animationIndex;
    public AnimationInfo animInfo { get; } = animInfo;
    public AnimationStateInfo animStateInfo { get; } = stateInfo;
    public int currentFrame { get; private set; }

    /// <summary>Playback position in the clip, in seconds.</summary>
    public float currentTime { get; private set; }

    /// <summary>Seconds between two frames. The last frame is at the end of the clip.</summary>
    float TimeStep => animInfo.lengthInSeconds / (animInfo.totalFrames - 1);

    /// <summary>Links the state to the others. Must be called after all states have been created.</summary>
    public void PostInit(CustomAnimationStateMachine stateMachine)
    {
        transitions = Array.ConvertAll(animStateInfo.transitions, info =>
        {
            var from = stateMachine.GetState(info.fromStateName)!;
            var to = stateMachine.GetState(info.toStateName)!;
            return new CustomAnimStateTransition(from, to, info);
        });
    }

    /// <param name="useBlending">Allows a transition to start in the middle of the clip, not only at its end.</param>
    /// <param name="startTransitionTime">Playback position at which the transition starts, in seconds.</param>
    /// <returns>The state to change to, or null.</returns>
    public CustomAnimationState? Update(
        float animatorSpeed, bool useBlending, CustomAnimationStateMachine stateMachine, out float transitionDuration,
        out float startTransitionTime)
    {
        transitionDuration = 0;
        startTransitionTime = 0;
        if (paused) return null;

        currentTime += GetStateSpeed(stateMachine) * animatorSpeed * Clock.Delta;
        currentFrame = (int)(currentTime / TimeStep);
        UpdateEvents(stateMachine);

        bool hasEnded = currentFrame >= animInfo.totalFrames;
        if (!hasEnded && !useBlending) return null;

        var target = CheckTransition(stateMachine, out transitionDuration);
        if (target != null) startTransitionTime = currentTime;
        if (hasEnded) End();
        return target;
    }

    /// <summary>
    /// Returns the target of the first transition that can be taken, or null. Transitions without conditions are checked last, and only if
    /// the clip doesn't loop.
    /// </summary>
    public CustomAnimationState? CheckTransition(CustomAnimationStateMachine stateMachine, out float transitionDuration)
    {
        float time = currentTime / animInfo.lengthInSeconds;
        var transition = FirstMatching(time, stateMachine);
        transitionDuration = transition?.transitionDuration ?? 0;
        return transition?.toState;
    }

    public void Reset(float startTime)
    {
        currentTime = startTime;
        currentFrame = GetFrame(startTime);
        paused = false;
        Array.Clear(triggeredEvents);
    }

    public int GetFrame(float time) => (int)MathF.Floor(time / TimeStep);
    public float GetNormalizedCurrentTime() => Math.Clamp(currentTime / animInfo.lengthInSeconds, 0, 1);
    public void Pause() => paused = true;
    public void Resume() => paused = false;

    // Uses plain loops, because this can run every frame.
    CustomAnimStateTransition? FirstMatching(float normalizedTime, CustomAnimationStateMachine stateMachine)
    {
        foreach (var transition in transitions)
            if (transition.Match(normalizedTime, stateMachine)) return transition;

        if (animInfo.loop) return null;

        foreach (var transition in transitions)
        {
            if (transition.conditions.Length == 0 && transition.MatchExitTimeOnly(normalizedTime))
                return transition;
        }

        return null;
    }

    float GetStateSpeed(CustomAnimationStateMachine stateMachine)
    {
        var info = animStateInfo.speedInfo;
        if (!info.speedParameterActive) return info.speed;

        return info.speed * stateMachine.GetActiveParameter(info.speedParameter)!.defaultFloat;
    }

    void End()
    {
        if (animInfo.loop)
        {
            currentTime = 0;
            currentFrame = 0;
            Array.Clear(triggeredEvents);
            return;
        }

        currentFrame = animInfo.totalFrames - 1;
        currentTime = animInfo.lengthInSeconds;
    }

    void UpdateEvents(CustomAnimationStateMachine stateMachine)
    {
        for (int i = 0; i < triggeredEvents.Length; i++)
        {
            if (triggeredEvents[i] || animStateInfo.events[i].time > currentTime) continue;

            triggeredEvents[i] = true;
            stateMachine.TriggerEventCallback(animStateInfo.events[i]);
        }
    }
}
