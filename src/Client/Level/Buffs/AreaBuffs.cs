using Game.Sprite;
using Game.Sprite.Fight;
using Game.Utils;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Fight.Buff;

/// <summary>A patch of ground that hurts whoever walks over it. One that a hero has made goes where he goes.</summary>
sealed class Buff_109(CR8Buff row) : TBaseBuff(row)
{
    Vector3 place;

    protected override float Interval => Row.BuffParam3 > 0 ? Row.BuffParam3 : 1;

    protected override void Begin() => place = Parameter.targetPos;

    protected override void Attack()
    {
        if (Attacker is THero { IsActive: true, Data.IsDie: false } hero) MoveEffect(place = hero.WorldPos);

        var color = BuffUtils.GetColorByBuffType(BuffType, Attacker);
        foreach (var enemy in SpriteManager.I.FindEnemiesAround(place, Row.BuffParam2))
        {
            if (enemy.Data.IsDie) continue;

            enemy.FightComp.Hurt(Math.Max(1, (int)(Row.BuffParam1 * Parameter.hurt)), color, Attacker);
            if (Row.HitEffectsID > 0) EffectManager.I.GetIdleEffectInfo(Row.HitEffectsID).PlayEffect(enemy, enemy.WorldPos);
        }
    }
}

/// <summary>Something comes down again and again around a place, and each time hurts everybody in the field.</summary>
abstract class RainBuff(CR8Buff row) : TBaseBuff(row)
{
    int hurt, fallen;

    /// <summary>So often it comes down, so far around the middle.</summary>
    protected abstract int Count { get; }
    protected abstract float Range { get; }

    protected override void Begin()
    {
        fallen = 0;
        hurt = FightManager.CalculateHurtByHero(Attacker, Row.BuffParam1) / Count;
    }

    protected override void Attack()
    {
        if (++fallen > Count) return;

        var place = Parameter.targetPos + new Vector3(RandomUtils.Range(-Range, Range), 0, RandomUtils.Range(-Range, Range));
        EffectManager.I.GetIdleEffectInfo(Row.BuffEffectsID).PlayEffect(place);
        CameraShakeUtils.ShakeCamera();
        Strike();
    }

    protected override void InitEffectInfo() { }

    protected void Strike()
    {
        int color = BuffUtils.GetColorByBuffType(BuffType, Attacker);
        foreach (var enemy in SpriteManager.I.FindAllEnemies())
            if (!enemy.Data.IsDie) enemy.FightComp.Hurt(hurt, color, Attacker);
    }
}

/// <summary>Ten strokes of lightning within a second.</summary>
sealed class Buff_114(CR8Buff row) : RainBuff(row)
{
    protected override float buffTotalTime => 1;
    protected override float Interval => .1f;
    protected override int Count => 10;
    protected override float Range => 3;
}

/// <summary>Three fires.</summary>
sealed class Buff_116(CR8Buff row) : RainBuff(row)
{
    protected override float Interval => .5f;
    protected override int Count => 3;
    protected override float Range => 1;
}
