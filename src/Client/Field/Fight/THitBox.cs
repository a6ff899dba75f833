using Game.Fight.Buff;
using Game.Fight.Skill;
using Game.Sprite;
using Game.Sprite.Fight;
using Skeln.Map;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Level;

/// <summary>Damages all enemies inside it, either once or repeatedly until its time is up.</summary>
public sealed class THitBox(CR8ImpactBox cfg, SkillCast cast, float lifeTime)
{
    /// <summary>Ids of the enemies already hit, if the box <see cref="HitsOnce"/>.</summary>
    readonly HashSet<int> hitEnemyIds = [];

    Vector3 place = cast.Place;
    float untilActive = cfg.Delay;
    float untilHurt = cfg.Duration;
    float liveTime = lifeTime;

    public bool IsOver { get; private set; }

    /// <summary>Whether the box has hit an enemy.</summary>
    public bool HasHit { get; private set; }

    /// <summary>Whether each enemy is hit only once. True if the table has no interval between hits.</summary>
    bool HitsOnce => cfg.Duration <= 0;

    Vector3 Right => Vector3.Cross(Vector3.UnitY, cast.Forward);

    Vector3 Middle => place + (cfg.ImpactBoxOffset is [var across, var ahead] ? Right * across + cast.Forward * ahead : default);

    public void UpdatePos(Vector3 pos) => place = pos;

    public void Update(float seconds)
    {
        if (IsOver) return;

        untilActive -= seconds;
        if (untilActive > 0) return;

        untilHurt -= seconds;
        if (untilHurt <= 0)
        {
            untilHurt += cfg.Duration;
            TargetDamage();
        }

        liveTime -= seconds;
        if (liveTime <= 0) Dispose();
    }

    public void Draw()
    {
        var shape = (ImpactBoxRange)cfg.ImpactBoxRange;
        if (shape == ImpactBoxRange.Box && cfg.ImpactBoxRangeParam is [var width, var depth])
        {
            var right = Right * width / 2;
            var forward = cast.Forward * depth / 2;
            var corner = Middle - right - forward;
            GizmosTools.DrawLine(corner, corner + 2 * right, Middle + right + forward, corner + 2 * forward, corner);
        }
        else if (shape == ImpactBoxRange.Sphere && cfg.ImpactBoxRangeParam is [var radius, ..])
        {
            GizmosTools.DrawWireSemicircle(Middle, cast.Forward, radius, angle: 360);
        }
    }

    public void Dispose() => IsOver = true;

    void TargetDamage()
    {
        foreach (var enemy in SpriteManager.I.FindAllEnemies())
        {
            if (enemy.Data.IsDie || !Contains(enemy.WorldPos)) continue;
            if (HitsOnce && !hitEnemyIds.Add(enemy.Data.Id)) continue;

            HasHit = true;
            BuffUtils.AddHitBuff(cfg.BuffID, enemy, cast.Hurt, cast.Source);

            int hurt = (int)((cfg.Dmg + 1) * cast.Hurt);
            SkillLog.Hit(cast.Skill, enemy, hurt);
            enemy.FightComp.Hurt(hurt, BuffUtils.GetColorByBuffType(BuffTypeEnum.None, cast.Source), cast.Source);

            if (cast.Skill.HitEffects > 0)
                EffectManager.I.GetIdleEffectInfo(cast.Skill.HitEffects).PlayEffect(enemy, enemy.WorldPos);
            FightManager.I.ColorChangeAndHitEffect(cast.Skill, cast.Source, enemy);
        }
    }

    /// <summary>Whether the point is inside. The box is a circle, or a rectangle aligned with the attack. The height is ignored.</summary>
    bool Contains(Vector3 point)
    {
        var offset = (point - Middle) with { Y = 0 };

        return (ImpactBoxRange)cfg.ImpactBoxRange switch
        {
            ImpactBoxRange.Sphere when cfg.ImpactBoxRangeParam is [var radius, ..] => offset.LengthSquared() <= radius * radius,
            ImpactBoxRange.Box when cfg.ImpactBoxRangeParam is [var width, var depth] =>
                IsWithin(Right, width) && IsWithin(cast.Forward, depth),
            _ => false,
        };

        bool IsWithin(Vector3 axis, float length) => Math.Abs(Vector3.Dot(offset, axis)) <= length / 2;
    }
}

public enum ImpactBoxRange { Sphere = 2, Box }
