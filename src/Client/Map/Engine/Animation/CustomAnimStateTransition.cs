/*
 * Decides when a figure leaves one state for another. CustomAnimationState calls Match on its
 * transitions in order and takes the first that succeeds; those without conditions are tried in a
 * second pass through MatchExitTimeOnly. Conditions read the live parameters of the state machine,
 * and a successful Match uses up the triggers it relied on.
 */
namespace Skeln.Map;

/// <summary>A transition from one state to another.</summary>
public sealed class CustomAnimStateTransition(CustomAnimationState from, CustomAnimationState to, AnimationTransitionInfo info)
{
    readonly List<AnimationParameterInfo> matchedTriggers = [];

    public CustomAnimationState fromState => from;
    public CustomAnimationState toState => to;
    public AnimationTransitionConditionInfo[] conditions => info.conditions;

    /// <summary>In seconds.</summary>
    public float transitionDuration { get; } = info.fixedDuration
        ? info.transitionDuration
        : info.transitionDuration * from.animInfo.lengthInSeconds;

    /// <summary>
    /// Returns true if the transition has conditions, and they and its exit time are met. In that case, resets their triggers.
    /// </summary>
    public bool Match(float normalizedTime, CustomAnimationStateMachine stateMachine)
    {
        // Without conditions the answer is false even if the exit time is met, which leaves the
        // transition to the second pass.
        if (conditions.Length == 0 || !MatchExitTimeOnly(normalizedTime)) return false;

        matchedTriggers.Clear();
        foreach (var condition in conditions)
        {
            var parameter = stateMachine.GetActiveParameter(condition.parameter)!;
            if (!IsMet(condition, parameter)) return false;

            // Only noted here, since a later condition can still fail and the trigger must then
            // stay set for other transitions.
            if (parameter.type == AnimationParameterType.Trigger) matchedTriggers.Add(parameter);
        }

        foreach (var trigger in matchedTriggers) trigger.defaultBool = false;
        return true;
    }

    /// <summary>
    /// For a clip of 2 seconds at 1.5 seconds, normalizedTime is 0.75, so an exitTime of 0.75 is
    /// met and 0.8 is not.
    /// </summary>
    public bool MatchExitTimeOnly(float normalizedTime) => !info.hasExitTime || normalizedTime >= info.exitTime;

    /// <summary>
    /// A Bool or Trigger needs If when true and IfNot when false; any other mode is never met.
    /// </summary>
    static bool IsMet(AnimationTransitionConditionInfo condition, AnimationParameterInfo parameter) => parameter.type switch
    {
        AnimationParameterType.Float => IsMet(condition, parameter.defaultFloat),
        AnimationParameterType.Int => IsMet(condition, (float)parameter.defaultInt),
        _ => condition.mode == (parameter.defaultBool ? TransitionConditionMode.If : TransitionConditionMode.IfNot),
    };

    static bool IsMet(AnimationTransitionConditionInfo condition, float value) => condition.mode switch
    {
        TransitionConditionMode.Greater => value > condition.threshold,
        TransitionConditionMode.Less => value < condition.threshold,
        TransitionConditionMode.Equals => Utils.Approximately(value, condition.threshold),
        TransitionConditionMode.NotEqual => !Utils.Approximately(value, condition.threshold),
        _ => false,
    };
}
