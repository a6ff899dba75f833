using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

/// <summary>Used for a single turn after an opening that chose a target. The unit starts towards it with its opening speed.</summary>
public sealed class PrewarSpeedCloseToTargetState() : CloseToTargetState(PREWAR_BEHAVIOR_FOLLOW_STATE)
{
    protected override float UpdateTargetIntervalTime => .5f;

    public override void OnExit()
    {
        base.OnExit();
        EnableMoveAcc(true);
        Move.SetWarMoveSpeed();
    }

    protected override void EnableMoveAcc(bool enable) => Move.EnableMoveAcc(enable, isBeginSpeed: true);
}

/// <summary>Brings the unit to the point that its opening chose.</summary>
public abstract class ToPosState(int id) : ActorState(id)
{
    protected Vector3 Goal => Fsm!.Parameters.Get<Vector3>(Param_MoveToPos);

    public override void OnExit()
    {
        Data.IsPrewareNoAttack = false;
        Move.Enable(true);
        Move.Stop();
        Move.SetWarMoveSpeed();
    }
}

/// <summary>Walks to the point. If a unit makes no progress for a while, it gives up and fights where it is.</summary>
public sealed class MoveToPosState() : ToPosState(PREWAR_BEHAVIOR_MOVETO_POS_STATE)
{
    /// <summary>Minimum progress in world units. A unit that makes less than this counts as blocked.</summary>
    const float MinProgress = .3f;

    /// <summary>Seconds after which a blocked unit gives up.</summary>
    const float BlockedTimeout = 1.5f;

    float nearestDistance;

    /// <summary>In seconds since the state was entered.</summary>
    float giveUpAt;

    public override bool CanExit => Distance <= GameConfig.PRE_WAR_AI_CHECK_ARRIVE_TARGET_DIS || HasElapsed(giveUpAt);

    float Distance => Vector2.Distance(Move.WorldPos.XZ, Goal.XZ);

    public override void OnExecute()
    {
        Anim.Face(Goal);
        if (Distance > nearestDistance - MinProgress) return;

        nearestDistance = Distance;
        giveUpAt = Elapsed + BlockedTimeout;
    }

    protected override void Enter()
    {
        nearestDistance = Distance;
        giveUpAt = BlockedTimeout;
        Move.SetMoveTargetPos(Goal);
        Anim.AnimState = SpriteAnimStateEnum.ANIM_MOVE;
    }
}

/// <summary>Teleports to the point.</summary>
public sealed class FlashToPosState() : ToPosState(PREWAR_BEHAVIOR_FLASH_TO_POS_STATE)
{
    const int AppearEffect = 0, VanishEffect = 1;

    /// <summary>In seconds.</summary>
    const float JumpTime = .3f, Duration = .4f, EffectTime = 1.5f;

    bool jumped;

    public override bool CanExit => jumped && HasElapsed(Duration);

    public static bool IsUsedBy(int spriteType) =>
        spriteType is SpriteConfig.SPRITE_TYPE_ASSASSIN or SpriteConfig.SPRITE_TYPE_ASSASSIN_HERO;

    public override void OnExecute()
    {
        if (jumped || !HasElapsed(JumpTime)) return;

        jumped = true;
        Show(AppearEffect);
        Move.SetMoveTargetPos(Goal, isWarpTargetPos: true);
    }

    protected override void Enter()
    {
        jumped = false;
        Data.IsPrewareNoAttack = true;
        Anim.AnimState = SpriteAnimStateEnum.ANIM_MOVE;
        Show(VanishEffect);
    }

    void Show(int effect)
    {
        Agent.EffectComp.PlaySoliderEffect(active: true, effect);
        SceneBattleManager.I.TimeCountdown(EffectTime, () => Agent.EffectComp.PlaySoliderEffect(active: false, effect));
    }
}

/// <summary>Leaps to the point in a high arc.</summary>
public sealed class FlyToPosState(float flyDuration) : ToPosState(PREWAR_BEHAVIOR_FLY_TO_POS_STATE)
{
    /// <summary>Height of the curve's control point. The leap is half as high.</summary>
    static readonly Vector3 lift = new(0, 6, 0);

    Vector3 start;
    bool landed;

    public override bool CanExit => landed;

    public override void OnExecute()
    {
        landed = HasElapsed(flyDuration);
        if (!landed) Anim.Face(Goal);

        var handle = (start + Goal) / 2 + lift;
        float share = landed ? 1 : Elapsed / flyDuration;
        Move.SetMoveTargetPos(Bezier.BezierCurve(start, handle, Goal, share), isWarpTargetPos: true);
    }

    /// <summary>If the unit is interrupted in the air, puts it back on the ground.</summary>
    public override void OnExit()
    {
        if (!landed) Move.WorldPos = Move.WorldPos with { Y = start.Y };
        base.OnExit();
    }

    protected override void Enter()
    {
        start = Move.WorldPos;
        landed = false;
        Data.IsPrewareNoAttack = true;
        Move.Enable(false);
    }
}
