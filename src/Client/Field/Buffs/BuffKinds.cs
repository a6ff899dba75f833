using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Fight.Buff;

// The number in a class name is the value of its BuffTypeEnum. The following types have no behaviour; BuffData evaluates them.
sealed class Buff_102(CR8Buff row) : TBaseBuff(row);
sealed class Buff_105(CR8Buff row) : TBaseBuff(row);
sealed class Buff_106(CR8Buff row) : TBaseBuff(row);
sealed class Buff_107(CR8Buff row) : TBaseBuff(row);
sealed class Buff_108(CR8Buff row) : TBaseBuff(row);
sealed class Buff_111(CR8Buff row) : TBaseBuff(row);

/// <summary>Poison: additional damage in proportion to that of the hit, in equal portions over time.</summary>
class Buff_101(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => buffTotalTime / Math.Max(1, Row.BuffParam2);

    protected override void Attack() => Hurt(Row.BuffParam1 * Parameter.hurt / Math.Max(1, Row.BuffParam2));
}

/// <summary>Fire: like poison, but a weaker hit doesn't reduce the damage.</summary>
sealed class Buff_112(CR8Buff row) : Buff_101(row)
{
    protected override bool KeepsStrongest => true;
}

/// <summary>At intervals, makes the actor attack immediately with multiplied damage.</summary>
sealed class Buff_103(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => Row.BuffParam2 * AdEventGameData.I.OriginTimes;

    protected override void Attack()
    {
        var fight = actor!.FightComp;
        fight.BuffData.QueueDamageFactor(Row.BuffParam1);
        (fight as SpriteTowerFightComp)?.AttackForce();
    }
}

/// <summary>Additional damage, either immediately or at the end of the buff.</summary>
sealed class Buff_104(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => buffTotalTime;

    protected override void Begin()
    {
        if (buffTotalTime <= 0) Attack();
    }

    protected override void Attack() => Hurt(Row.BuffParam1 * Parameter.hurt);
}

/// <summary>Has a chance to kill a weakened monster instantly. Bosses only take damage.</summary>
sealed class Buff_110(CR8Buff row) : TBaseBuff(row)
{
    const int ChanceDenominator = 1000;

    protected override float buffTotalTime => 0;

    protected override void Begin()
    {
        if (actor is not TMonster monster) return;

        if (monster.Data.IsBoss)
            Hurt(Row.BuffParam2 * Parameter.hurt);
        else if (monster.HpRatio <= Row.BuffParam3 && RollTrigger())
            Finish(monster);
    }

    /// <summary>The effect is only shown if the monster is killed.</summary>
    protected override void InitEffectInfo() { }

    /// <summary>Rolls the chance, which the table gives in thousandths.</summary>
    bool RollTrigger() => RandomUtils.Range(1, ChanceDenominator + 1) <= Row.BuffParam1;

    void Finish(TMonster monster)
    {
        if (Row.BuffEffectsID > 0)
            Effect.EffectManager.I.GetIdleEffectInfo(Row.BuffEffectsID).PlayEffect(monster.HitPoint);
        monster.FightComp.Seckill();
    }
}

/// <summary>A bomb on the actor, which explodes when the buff ends. Does no damage if the actor is already dead.</summary>
sealed class Buff_113(CR8Buff row) : TBaseBuff(row)
{
    protected override bool KeepsStrongest => true;

    protected override void End()
    {
        if (!FightManager.I.IsFightEnd) Hurt(Row.BuffParam1 * Parameter.hurt);
    }
}

/// <summary>Ice that freezes a soldier on a tower. The player can break it by tapping it, and heroes by attacking it.</summary>
public sealed class Buff_115(CR8Buff row) : TBaseBuff(row)
{
    const int CrackEffect = 59996;
    const int BurstEffect = 59997;

    /// <summary>
    /// How long the soldier can't be dragged after thawing, in seconds. Otherwise, an extra tap would pick up the soldier.
    /// </summary>
    const float DragDelay = 1;

    IceBlock? block;

    public float Hp { get; private set; }

    /// <summary>Changes the ice's strength. Returns true if this breaks the ice.</summary>
    public bool HpChange(float changeValue)
    {
        var bearer = actor!;
        Hp += changeValue;
        Effect.EffectManager.I.GetIdleEffectInfo(CrackEffect).PlayEffect(bearer, bearer.WorldPos);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_ICE_CRACK);
        block.Alive?.Show(Hp / MetaConfig.FreezeMax);
        if (Hp > 0) return false;

        bearer.FightComp.BuffData.RemoveBuff(this);
        return true;
    }

    protected override void Begin()
    {
        Hp = MetaConfig.FreezeMax;
        (actor!.FightComp as SpriteTowerFightComp)?.UpdateAttack(false);
        block = IceBlock.GetOrCreate(actor);
        block.Alive?.Show(1);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_ICE_FREEZE);
    }

    protected override void End()
    {
        block.Alive?.SceneObject.Active = false;
        block = null;
        if (actor is not { IsActive: true } bearer) return;

        bearer.FightComp.BuffData.DragCD = Clock.Time + DragDelay;
        Effect.EffectManager.I.GetIdleEffectInfo(BurstEffect).PlayEffect(bearer, bearer.WorldPos);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_ICE_BREAK);
    }
}
