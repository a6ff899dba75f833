using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

public sealed class AssignAttackTargetState() : ActorState(STATE_ASSIGN_TARGET)
{
    protected override void Enter()
    {
        Data.RepelledState = RepelledStateEnum.None;
        TargetNearest();
    }
}

/// <summary>Follows the target, and checks its position at regular intervals.</summary>
public abstract class FollowingState(int id) : ActorState(id)
{
    /// <summary>In seconds since the state was entered.</summary>
    protected float NextCheck { get; set; }

    /// <summary>In seconds.</summary>
    protected virtual float UpdateTargetIntervalTime => GameConfig.UPDATE_TARGET_POS_INTERAL_TIME;

    protected void Follow()
    {
        FaceTarget();
        if (!HasElapsed(NextCheck)) return;

        NextCheck += UpdateTargetIntervalTime;
        UpdateFollowTargetPos();
    }

    /// <summary>From a distance, each unit heads for a slightly different spot near the target, so that they don't form a queue.</summary>
    void UpdateFollowTargetPos()
    {
        if (Fight.target is not { IsGone: false } target) return;

        var scatter = Fight.IsInMinAttackRange() ? default : new Vector3(Dice.Between(-1f, 1), 0, Dice.Between(-1f, 1));
        Move.SetMoveTargetPos(target.MoveComp.WorldPos + scatter);
    }
}

/// <summary>Walks up to the target.</summary>
public class CloseToTargetState(int id = STATE_MOVE) : FollowingState(id)
{
    public override void OnExecute()
    {
        Follow();
        Move.UpdateMoveSpeed(BattleFrame.SinceLastTurn);
    }

    public override void OnExit()
    {
        EnableMoveAcc(false);
        Move.Stop();
    }

    protected override void Enter()
    {
        NextCheck = 0;
        if (!Fight.IsInMinAttackRange()) Anim.AnimState = ANIM_MOVE;
        EnableMoveAcc(true);
    }

    protected virtual void EnableMoveAcc(bool enable) => Move.EnableMoveAcc(enable);
}

/// <summary>Waits for the cool-down to end. Meanwhile, the unit follows its target, unless that is near or the unit can't walk.</summary>
public sealed class IdleState() : FollowingState(STATE_IDLE)
{
    bool isApproaching;

    public override bool CanExit => !Fight.IsInAttackCD;

    public override void OnExecute()
    {
        if (isApproaching) Follow();
    }

    public override void OnExit() => Move.Stop();

    protected override void Enter()
    {
        if (!Fight.IsTargetValid()) TargetNearest();

        isApproaching = !Fight.IsInMinAttackRange() && Agent is not TSummon { HasMoveAbility: false };
        NextCheck = SpriteConfig.IsLongRangeSprite(Data.ArmyTable.AtkType) ? 0 : UpdateTargetIntervalTime;
        Anim.AnimState = isApproaching ? ANIM_MOVE : ANIM_STAND;
    }
}
