namespace Skeln.Map;

/// <summary>A state of a baked figure, and how far its clip has been played.</summary>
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

    /// <summary>Seconds into the clip.</summary>
    public float currentTime { get; private set; }

    /// <summary>Seconds from frame to frame. The last frame lies at the clip's end.</summary>
    float TimeStep => animInfo.lengthInSeconds / (animInfo.totalFrames - 1);

    /// <summary>Links the state to the others, so all must have been created.</summary>
    public void PostInit(CustomAnimationStateMachine stateMachine)
    {
        transitions = Array.ConvertAll(animStateInfo.transitions, info =>
        {
            var from = stateMachine.GetState(info.fromStateName)!;
            var to = stateMachine.GetState(info.toStateName)!;
            return new CustomAnimStateTransition(from, to, info);
        });
    }

    /// <param name="useBlending">Lets a transition begin in the middle of the clip, not only at its end.</param>
    /// <param name="startTransitionTime">Where in this clip the transition has begun, in seconds.</param>
    /// <returns>The state that a transition leads to, or null.</returns>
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

    /// <summary>Finds the first open way out. A way without conditions is open only when a clip that doesn't repeat ends.</summary>
    public CustomAnimationState? CheckTransition(CustomAnimationStateMachine stateMachine, out float transitionDuration)
    {
        float time = currentTime / animInfo.lengthInSeconds;
        var taken = FirstOpen(time, stateMachine);
        transitionDuration = taken?.transitionDuration ?? 0;
        return taken?.toState;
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

    // Loops, since this runs in every frame.
    CustomAnimStateTransition? FirstOpen(float normalizedTime, CustomAnimationStateMachine stateMachine)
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
