using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Game.Sprite.HeroIdleEnum;

namespace Game.Sprite;

/// <summary>The hero stands idle: at their own position, while the player drags them, or until there is an enemy to fight.</summary>
sealed class HeroIdleState(THero hero) : TBaseState(hero)
{
    HeroIdleEnum type;

    public HeroIdleState With(HeroIdleEnum reason)
    {
        type = reason;
        return this;
    }

    public override void Enter()
    {
        hero.FightComp.StopAttack();
        if (type == Die) hero.ResetHp();
        if (type is Awake or Die) hero.NavMoveComp.SetMoveTargetPos(hero.Home, warp: true);
        if (type == FindTarget) hero.NavMoveComp.Stop();

        hero.Dim(hero.Data.IsDie);
        hero.SetLevelObjVisible(type != FindTarget);
        hero.AnimComp.AnimState = ANIM_STAND;
    }
}

/// <summary>The hero walks towards their target. The fight component decides when they are close enough and what happens then.</summary>
sealed class HeroMoveState(THero hero) : TBaseState(hero)
{
    TActor target = null!;

    public HeroMoveState With(TActor aimedAt)
    {
        target = aimedAt;
        return this;
    }

    public override void Enter()
    {
        hero.Dim(false);
        hero.SetLevelObjVisible(false);
        hero.AnimComp.AnimState = ANIM_MOVE;
        Update();
    }

    public override void Update()
    {
        var targetPosition = target.WorldPos;
        hero.AnimComp.Face(targetPosition);
        hero.NavMoveComp.SetMoveTargetPos(targetPosition, warp: false);
    }

    public override void Exit() => hero.NavMoveComp.Stop();
}

/// <summary>The active skill, for the duration given in its table row. Dragging the hero away ends it early.</summary>
sealed class HeroAttackState(THero hero) : TBaseState(hero)
{
    CR8Skill row = null!;
    float end;

    /// <summary>Whether the hero has to stand still for the skill. Other skills end when the hero walks off.</summary>
    public bool LocksPosition => row.HasMove == 0;

    public HeroAttackState With(CR8Skill skill)
    {
        row = skill;
        return this;
    }

    public override void Enter()
    {
        end = Clock.Time + row.StateDurationTime;
        hero.NavMoveComp.Stop();
        hero.SetLevelObjVisible(false);
        hero.AnimComp.AnimState = (Dizi.Game.Sprite.SpriteAnimStateEnum)Utils.AnimUtils.GetAnim(row.PlayInitiativeAnim);
        bool isLoop = row.AnimType == 1;
        if (!isLoop) hero.AnimComp.SetAnimSpriteReached(Rest);
    }

    public override void Update()
    {
        if (Clock.HasReached(end)) hero.HeroIdle(FindTarget);
    }

    public override void Exit() => hero.AnimComp.SetAnimSpriteReached(null);
}

/// <summary>The hero falls, and after a moment rests at their own position.</summary>
sealed class HeroDieState(THero hero) : TBaseState(hero)
{
    const float DownSeconds = 1;

    float end;

    public override void Enter()
    {
        end = Clock.Time + DownSeconds;
        hero.Data.IsDie = true;
        hero.FightComp.Reset();
        hero.NavMoveComp.Stop();
        hero.VisibleComp.VisibleSpriteRender = false;
        Effect.EffectManager.I.GetIdleEffectInfo(EffectConst.CITY_ENEMY_DIE_EFFECT).PlayEffect(hero, hero.WorldPos);
        hero.OnFallen(isKill: true);
    }

    public override void Update()
    {
        if (Clock.HasReached(end)) hero.HeroIdle(Die);
    }

    public override void Exit() => hero.VisibleComp.VisibleSpriteRender = true;
}
