using Game.Sprite;
using Game.Sprite.Fight;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Fight.Buff;

/// <summary>An area that repeatedly damages all enemies inside it. If a hero has created it, it follows that hero.</summary>
sealed class Buff_109(CR8Buff row) : TBaseBuff(row)
{
    Vector3 place;

    protected override float Interval => Row.BuffParam3 > 0 ? Row.BuffParam3 : 1;

    public override void Update(float seconds)
    {
        FollowHero();
        base.Update(seconds);
    }

    protected override void Begin()
    {
        place = Parameter.targetPos;
        FollowHero();
    }

    protected override void Attack()
    {
        var color = BuffUtils.GetColorByBuffType(BuffType, Attacker);
        foreach (var enemy in SpriteManager.I.FindEnemiesAround(place, Row.BuffParam2))
        {
            if (enemy.Data.IsDie) continue;

            enemy.FightComp.Hurt(Math.Max(1, (int)(Row.BuffParam1 * Parameter.hurt)), color, Attacker);
            if (Row.HitEffectsID > 0)
                EffectManager.I.GetIdleEffectInfo(Row.HitEffectsID).PlayEffect(enemy, enemy.WorldPos);
        }
    }

    void FollowHero()
    {
        if (Attacker is not THero { IsActive: true, Data.IsDie: false } hero) return;

        place = hero.WorldPos;
        MoveEffect(place);
    }
}

/// <summary>Several strikes, each of which damages all enemies in the field.</summary>
abstract class RainBuff(CR8Buff row) : TBaseBuff(row)
{
    int hurt;

    /// <summary>The damage of each strike is the buff's damage divided by this.</summary>
    protected abstract int Count { get; }

    /// <summary>How far from its target position a strike can land on each axis, in world units.</summary>
    protected abstract float Range { get; }

    protected override float Interval => .1f;

    protected override void Begin() => hurt = FightManager.CalculateHurtByHero(Attacker, Row.BuffParam1) / Count;

    protected override void InitEffectInfo() { }

    protected void StrikeNear(Vector3 around)
    {
        var place = around + new Vector3(RandomUtils.Range(-Range, Range), 0, RandomUtils.Range(-Range, Range));
        EffectManager.I.GetIdleEffectInfo(Row.BuffEffectsID).PlayEffect(place);
        Strike();
    }

    protected void Strike()
    {
        CameraShakeUtils.ShakeCamera();
        int color = BuffUtils.GetColorByBuffType(BuffType, Attacker);
        foreach (var enemy in SpriteManager.I.FindAllEnemies())
            if (!enemy.Data.IsDie) enemy.FightComp.Hurt(hurt, color, Attacker);
    }
}

/// <summary>Ten strikes near the target position within a second.</summary>
sealed class Buff_114(CR8Buff row) : RainBuff(row)
{
    protected override float buffTotalTime => 1;
    protected override int Count => 10;
    protected override float Range => 3;

    protected override void Attack() => StrikeNear(Parameter.targetPos);
}

/// <summary>Three fires fall along the path, one after the other. Up to three more strikes follow before the buff ends.</summary>
sealed class Buff_116(CR8Buff row) : RainBuff(row)
{
    /// <summary>When the fires fall, in tenths of a second.</summary>
    static readonly int[] fires = [0, 5, 10];

    /// <summary>When the other strikes follow, in tenths of a second.</summary>
    static readonly int[] bursts = [13, 18, 23];

    /// <summary>Tenths of a second since the start.</summary>
    int passed;

    protected override int Count => fires.Length;
    protected override float Range => 1;

    protected override void Begin()
    {
        base.Begin();
        passed = -1;
        Attack();
    }

    protected override void Attack()
    {
        passed++;
        if (bursts.Contains(passed)) Strike();

        int fire = fires.IndexOf(passed);
        if (fire >= 0) StrikeNear(PositionOf(fire));
    }

    /// <summary>Returns the point near which a fire falls. The points are used in reverse order.</summary>
    Vector3 PositionOf(int fire) =>
        Map.MapManager.I.MapInfo_.Alive?.effectPoints is { } points && fire < points.Length
            ? points[^(fire + 1)].Position
            : Parameter.targetPos;
}
