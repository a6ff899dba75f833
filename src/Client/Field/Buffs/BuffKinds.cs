using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Fight.Buff;

// The number in a class's name is that of its BuffTypeEnum. These kinds only change a value of their bearer.
sealed class Buff_102(CR8Buff row) : TBaseBuff(row);
sealed class Buff_105(CR8Buff row) : TBaseBuff(row);
sealed class Buff_106(CR8Buff row) : TBaseBuff(row);
sealed class Buff_107(CR8Buff row) : TBaseBuff(row);
sealed class Buff_108(CR8Buff row) : TBaseBuff(row);
sealed class Buff_111(CR8Buff row) : TBaseBuff(row);

/// <summary>Poison: a share of the blow comes again, in equal steps.</summary>
class Buff_101(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => buffTotalTime / Math.Max(1, Row.BuffParam2);

    protected override void Attack() => Hurt(Row.BuffParam1 * Parameter.hurt / Math.Max(1, Row.BuffParam2));
}

/// <summary>Fire burns like poison.</summary>
sealed class Buff_112(CR8Buff row) : Buff_101(row)
{
    protected override bool KeepsStrongest => true;
}

/// <summary>Now and then a blow of the bearer counts several times, and comes at once.</summary>
sealed class Buff_103(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => Row.BuffParam2 * AdEventGameData.I.OriginTimes;

    protected override void Attack()
    {
        var fight = actor!.FightComp;
        fight.BuffData.AddMultiple(Row.BuffParam1);
        (fight as SpriteTowerFightComp)?.AttackForce();
    }
}

/// <summary>One more blow: at once, or when its time is up.</summary>
sealed class Buff_104(CR8Buff row) : TBaseBuff(row)
{
    protected override float Interval => buffTotalTime;

    protected override void Begin()
    {
        if (buffTotalTime <= 0) Attack();
    }

    protected override void Attack() => Hurt(Row.BuffParam1 * Parameter.hurt);
}

/// <summary>May kill a weakened monster outright. A boss it only hurts.</summary>
sealed class Buff_110(CR8Buff row) : TBaseBuff(row)
{
    const int Thousand = 1000;

    protected override float buffTotalTime => 0;

    protected override void Begin()
    {
        if (actor is not TMonster monster) return;

        if (monster.Data.IsBoss)
            Hurt(Row.BuffParam2 * Parameter.hurt);
        else if (monster.HpRatio <= Row.BuffParam3 && IsDrawn())
            Finish(monster);
    }

    /// <summary>Shows nothing, since the buff is seen only when it has killed.</summary>
    protected override void InitEffectInfo() { }

    /// <summary>The row gives the chance in thousandths.</summary>
    bool IsDrawn() => RandomUtils.Range(1, Thousand + 1) <= Row.BuffParam1;

    void Finish(TMonster monster)
    {
        if (Row.BuffEffectsID > 0)
            Effect.EffectManager.I.GetIdleEffectInfo(Row.BuffEffectsID).PlayEffect(monster.HitPoint);
        monster.FightComp.Seckill();
    }
}

/// <summary>A bomb sticks to the bearer and bursts when its time is up. Nothing bursts on the fallen.</summary>
sealed class Buff_113(CR8Buff row) : TBaseBuff(row)
{
    protected override bool KeepsStrongest => true;

    protected override void End()
    {
        if (!FightManager.I.IsFightEnd) Hurt(Row.BuffParam1 * Parameter.hurt);
    }
}

/// <summary>Ice holds a soldier to his tower. Taps and heroes break it.</summary>
public sealed class Buff_115(CR8Buff row) : TBaseBuff(row)
{
    const int Cracks = 59996;
    const int Bursts = 59997;

    /// <summary>A freed soldier can't be lifted at once, or the last tap would carry him away.</summary>
    const float DragPause = 1;

    IceBlock? block;

    public float Hp { get; private set; }

    /// <summary>Tells whether that has broken the ice.</summary>
    public bool HpChange(float changeValue)
    {
        var bearer = actor!;
        Hp += changeValue;
        Effect.EffectManager.I.GetIdleEffectInfo(Cracks).PlayEffect(bearer, bearer.WorldPos);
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
        block = IceBlock.Around(actor);
        block.Alive?.Show(1);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_ICE_FREEZE);
    }

    protected override void End()
    {
        block.Alive?.SceneObject.Active = false;
        block = null;
        if (actor is not { IsActive: true } bearer) return;

        bearer.FightComp.BuffData.DragCD = Clock.Time + DragPause;
        Effect.EffectManager.I.GetIdleEffectInfo(Bursts).PlayEffect(bearer, bearer.WorldPos);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_ICE_BREAK);
    }
}
