/*
 * Decides when a transition fires. Transition.Init hands itself to its condition and then
 * initializes it, OnEnter follows whenever the source is entered, and ShouldTransition polls
 * IsTrigger. Leaf conditions ask a callback or compare a machine parameter, while composites pass
 * the transition and these calls down to their children and combine the results.
 */
namespace HFSM;

public abstract class ConditionBase<TStateId, TAgent> where TStateId : notnull
{
    /// <summary>
    /// Null until Transition.Init or a composite sets it, so Agent can't be used in a constructor.
    /// </summary>
    public Transition<TStateId, TAgent> Transition { get; internal set; } = null!;

    protected TAgent Agent => Transition.Fsm.Agent;

    public virtual void Init() { }

    /// <summary>
    /// Called when the source state of the condition's transition is entered or, if the transition applies to all states, the machine.
    /// </summary>
    public virtual void OnEnter() { }
    /// <summary>
    /// Not polled on every turn, since the machine stops at the first transition that fires.
    /// </summary>
    public abstract bool IsTrigger();
}

public sealed class DelegateConditionBase<TStateId, TAgent>(Func<bool> trigger, Action? init = null, Action? onEnter = null)
    : ConditionBase<TStateId, TAgent> where TStateId : notnull
{
    public override void Init() => init?.Invoke();
    public override void OnEnter() => onEnter?.Invoke();
    public override bool IsTrigger() => trigger();
}

/// <summary>Compares a parameter of the machine with a reference value. The parameter is the comparer's first argument.</summary>
public sealed class ParameterConditionBase<TStateId, TAgent, TValue>(
    string key, Func<TValue> reference, Func<TValue, TValue, bool> comparer)
    : ConditionBase<TStateId, TAgent> where TStateId : notnull
{
    public ParameterConditionBase(string key, TValue reference, Func<TValue, TValue, bool> comparer)
        : this(key, () => reference, comparer) { }

    /// <summary>
    /// A missing key, or one of another type, yields the default: an absent int is compared as 0.
    /// The reference is evaluated anew on each check.
    /// </summary>
    public override bool IsTrigger() => comparer(Transition.Fsm.Parameters.Get<TValue>(key)!, reference());
}

/// <summary>A condition that combines others. If the capacity isn't above 0, there is no limit to their number.</summary>
public abstract class CompositeConditionBase<TStateId, TAgent>(int capacity) : ConditionBase<TStateId, TAgent> where TStateId : notnull
{
    protected List<ConditionBase<TStateId, TAgent>> Conditions { get; } = [];

    public void AddCondition(ConditionBase<TStateId, TAgent> condition)
    {
        if (capacity > 0 && Conditions.Count >= capacity) throw new NotSupportedException("条件数量超过容量");

        // Still null if the composite isn't attached yet, in which case Init sets it later. A
        // condition added after Init gets its transition here, but its own Init isn't called.
        condition.Transition = Transition;
        Conditions.Add(condition);
    }

    public void RemoveCondition(ConditionBase<TStateId, TAgent> condition) => Conditions.Remove(condition);

    public override void Init()
    {
        foreach (var condition in Conditions)
        {
            // Must precede the child's Init, because a nested composite passes its own transition
            // on there.
            condition.Transition = Transition;
            condition.Init();
        }
    }

    public override void OnEnter()
    {
        foreach (var condition in Conditions) condition.OnEnter();
    }
}

public sealed class AllConditionBase<TStateId, TAgent>() : CompositeConditionBase<TStateId, TAgent>(-1) where TStateId : notnull
{
    /// <summary>
    /// Stops at the first false, so later conditions may not be polled. True if there are none.
    /// </summary>
    public override bool IsTrigger() => Conditions.TrueForAll(condition => condition.IsTrigger());
}

public sealed class AnyConditionBase<TStateId, TAgent>() : CompositeConditionBase<TStateId, TAgent>(-1) where TStateId : notnull
{
    /// <summary>
    /// Stops at the first true. False if there are none.
    /// </summary>
    public override bool IsTrigger() => Conditions.Exists(condition => condition.IsTrigger());
}

public sealed class NotConditionBase<TStateId, TAgent> : CompositeConditionBase<TStateId, TAgent> where TStateId : notnull
{
    /// <summary>
    /// Fills the capacity of 1, so adding another condition throws.
    /// </summary>
    public NotConditionBase(ConditionBase<TStateId, TAgent> condition) : base(1) => AddCondition(condition);

    public override bool IsTrigger() => !Conditions[0].IsTrigger();
}
