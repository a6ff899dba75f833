using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using HFSM;

namespace Dizi.Game.State.ConditionImpl;

public abstract class UnitCondition : ConditionBase<int, TActor>
{
    protected SpriteFightComp Fight => Agent.FightComp;
}

public sealed class CanAttackCondition : UnitCondition
{
    public override bool IsTrigger() => Fight.IsTargetValid() && Fight.IsInAttackRange(Fight.target!);
}

public sealed class DeadCondition : UnitCondition
{
    public override bool IsTrigger() => Agent.Data.IsKilled;
}

public sealed class ExitDizzyCondition : UnitCondition
{
    public override bool IsTrigger() => Agent.Data.IsDie || !Fight.BuffData.InDizzy;
}

public sealed class ExitFrozenCondition : UnitCondition
{
    public override bool IsTrigger() => Agent.Data.IsDie || !Fight.BuffData.InFreeze;
}

public sealed class HeroSkillReadyCondition : UnitCondition
{
    public override bool IsTrigger() => !Agent.Data.IsDie && Agent.Data.heroSkill?.IsReadyAttack() == true;
}

public sealed class ValidAttackTargetCondition : UnitCondition
{
    public override bool IsTrigger() => Fight.IsTargetValid();
}

public sealed class InvalidAttackTargetCondition : UnitCondition
{
    public override bool IsTrigger() => !Fight.IsTargetValid();
}

public sealed class TargetDeadCondition : UnitCondition
{
    public override bool IsTrigger() => Fight.target is not { IsStanding: true };
}

/// <summary>True once the given number of seconds has passed since the state was last entered.</summary>
public class OutTimeCondition(float timeLimit) : UnitCondition
{
    double deadline;

    public override void OnEnter() => deadline = Clock.ExactTime + timeLimit;
    public override bool IsTrigger() => Clock.HasReached(deadline);
}

/// <summary>True until the given number of seconds has passed since the state was last entered.</summary>
public sealed class InTimeCondition(float timeLimit) : OutTimeCondition(timeLimit)
{
    public override bool IsTrigger() => !base.IsTrigger();
}
