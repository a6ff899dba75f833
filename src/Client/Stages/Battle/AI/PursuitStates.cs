using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

public sealed class AssignAttackTargetState() : ActorState(STATE_ASSIGN_TARGET)
{
    protected override void Enter()
    {
        Data.RepelledState = RepelledStateEnum.None;
        AimAtNearest();
    }
}

/// <summary>Walks up to the target, and looks from time to time where it has got to.</summary>
public class CloseToTargetState(int id = STATE_MOVE) : ActorState(id)
{
    float nextLook;

    protected virtual float UpdateTargetIntervalTime => GameConfig.UPDATE_TARGET_POS_INTERAL_TIME;

    public override void OnExecute()
    {
        FaceTarget();
        if (HasLasted(nextLook))
        {
            nextLook += UpdateTargetIntervalTime;
            UpdateFollowTargetPos();
        }

        Move.UpdateMoveSpeed(BattleFrame.SinceLastTurn);
    }

    public override void OnExit()
    {
        EnableMoveAcc(false);
        Move.Stop();
    }

    protected override void Enter()
    {
        nextLook = 0;
        if (!Fight.IsInMinAttackRange()) Anim.AnimState = ANIM_MOVE;
        EnableMoveAcc(true);
    }

    protected virtual void EnableMoveAcc(bool enable) => Move.EnableMoveAcc(enable);
}

/// <summary>Waits out the cool-down: standing if the target is near, else following it.</summary>
public sealed class IdleState() : ActorState(STATE_IDLE)
{
    bool closing;
    float nextLook;

    public override bool CanExit => !Fight.IsInAttackCD;

    public override void OnExecute()
    {
        if (!closing) return;

        FaceTarget();
        if (!HasLasted(nextLook)) return;

        nextLook += GameConfig.UPDATE_TARGET_POS_INTERAL_TIME;
        UpdateFollowTargetPos();
    }

    public override void OnExit() => Move.Stop();

    protected override void Enter()
    {
        if (!Fight.IsTargetValid()) AimAtNearest();

        closing = !Fight.IsInMinAttackRange() && Agent is not TSummon { HasMoveAbility: false };
        nextLook = SpriteConfig.IsLongRangeSprite(Data.ArmyTable.AtkType) ? 0 : GameConfig.UPDATE_TARGET_POS_INTERAL_TIME;
        Anim.AnimState = closing ? ANIM_MOVE : ANIM_STAND;
    }
}
