using Dizi.Game.Comp;
using Game.Effect;

namespace Dizi.Game.Sprite.Skill;

/// <summary>
/// Shoots bullets with each release. An aimed bullet plays the part's first box when it arrives. A bullet on a fixed line plays it on each
/// unit that it touches, but no skill in the table shoots that way. Bullets are reused.
/// </summary>
public sealed class BulletSkillInfo(TActor caster, CArmySkill row, CBullet bullet)
    : BaseSkillInfo(caster, row, SpriteSkillUtils.Rows<CArmySkillEffectBox>(bullet.EffectBox))
{
    /// <summary>Value of <see cref="CArmySkill.ReleaseType"/>.</summary>
    const int ReleaseInTurn = 1;

    /// <summary>Value of <see cref="CArmySkill.ShootType"/>.</summary>
    const int FixedLineShot = 2;

    /// <summary>Values of <see cref="CBullet.Style"/>.</summary>
    const int TimedFlight = 1, SteadyFlight = 2;

    readonly List<TSEffect1> activeEffects = [];
    readonly Stack<TSEffect1> unusedEffects = [];

    internal override IReadOnlyList<float> ReleaseTimes => skill.BulletTime;
    internal override bool CyclesTargets => skill.ReleaseType == ReleaseInTurn;

    SkillEffectBox? Box => effectBoxList is [var first, ..] ? first : null;

    /// <summary>Shows or hides the bullets that are in the air. If the shooter has fallen, removes them.</summary>
    public void ShowObjActivity(bool active)
    {
        if (actor.IsGone) ResetEffect();
        foreach (var effect in activeEffects) effect.Alive?.EffectActiveControl.ShowObjActivity(active);
    }

    /// <summary>Removes all bullets from the air. They don't hit anything.</summary>
    public void ResetEffect()
    {
        foreach (var effect in activeEffects.ToArray())
        {
            effect.Alive?.EffectRelation.RelationObjShowActivity(false);
            effect.Alive?.HandleAutoDestroy();
        }

        activeEffects.Clear();
    }

    public void Dispose()
    {
        ResetEffect();
        while (unusedEffects.TryPop(out var effect)) effect.Alive?.SceneObject.Destroy();
    }

    /// <summary>
    /// Shoots an aimed bullet. If it can't be shown or can't fly, it hits immediately, so that a missing picture can't stall the fight.
    /// </summary>
    public void PlayBulletEffect(TActor target)
    {
        float speed = GetBulletSpeed(target);
        bool canFly = speed is > 0 and < float.PositiveInfinity;
        if (!canFly || AcquireBullet(speed).Alive is not { } effect)
        {
            Box?.Land(target);
            return;
        }

        effect.Target = target.MoveComp.agentGo;
        effect.TargetPos = target.MoveComp.WorldPos;
        effect.EffectMoveEndCallBack.SetMoveEndCallBack(static (_, unit, box) => ((SkillEffectBox?)box)?.Land((TActor)unit!), target, Box);
        effect.Init();
    }

    /// <summary>
    /// Shoots a bullet that flies horizontally in a straight line, at this angle from the target in degrees, up to the effect's maximum
    /// distance.
    /// </summary>
    public void PlayBulletEffectNoTarget(TActor target, float angle)
    {
        if (bullet.Parma1 <= 0 || AcquireBullet(bullet.Parma1).Alive is not { } effect)
        {
            Box?.Touch(target);
            return;
        }

        var start = effect.Transform.Position;
        var forward = (target.MoveComp.WorldPos - start).XZ.Unit.OnGround;
        var direction = Vector3.Transform(forward, Quaternion.FromEuler(new(0, angle, 0)));
        effect.Target = null;
        effect.TargetPos = start + direction * effect.LimitDis;
        effect.EffectColliderCheck.SetCollisionCheckCallBack(ForEachSpriteCollisionCheck, (int)actor.Data.SpriteCamp.Opponent);
        effect.Init();
    }

    internal override void Release(int number, ReadOnlySpan<TActor> targets)
    {
        foreach (var target in targets)
        {
            if (target.IsDestroy) continue;

            if (skill.ShootType == FixedLineShot)
                PlayBulletEffectNoTarget(target, skill.BulletAngle.ElementAtOrDefault(number));
            else
                PlayBulletEffect(target);
        }
    }

    Vector3 GetBulletStartPos() =>
        bullet.Possition is [var x, var y, var z] ? actor.MoveComp.agentTran!.ToWorld(new(x, y, z)) : actor.MoveComp.WorldPos;

    float GetBulletSpeed(TActor target) => bullet.Style switch
    {
        TimedFlight => Vector2.Distance(GetBulletStartPos().XZ, target.MoveComp.WorldPos.XZ) / bullet.Parma2,
        SteadyFlight => bullet.Parma1,
        _ => 0,
    };

    /// <summary>Returns a visible bullet at the start of its flight; null if there is nothing to show.</summary>
    TSEffect1? AcquireBullet(float speed)
    {
        if (Logic.Common.IsEmptyConfig(bullet.BulletEffect)) return null;

        var effect = unusedEffects.TryPop(out var used) && used != null ? used : SpriteEffectMgr.LoadEffect(bullet.BulletEffect);
        if (effect == null) return null;

        effect.IsFly = true;
        effect.FlySpeed = speed;
        effect.SoundID = bullet.BulletSound;
        effect.Src = actor.MoveComp.agentGo;
        effect.Transform.Position = GetBulletStartPos();
        effect.EffectMove.isPenetrate = bullet.Penetrate == 1;

        effect.EffectDestroyCallBack.SetDestroyCallBack(static (part, ended) => ((BulletSkillInfo)part!).Keep(ended), this);
        effect.EffectActiveControl.ShowObjActivity(true);
        activeEffects.Add(effect);
        return effect;
    }

    void Keep(TSEffect1 effect)
    {
        activeEffects.Remove(effect);
        unusedEffects.Push(effect);
    }

    /// <summary>A penetrating bullet hits one unit per frame. Any other bullet hits all the units that it touches at once.</summary>
    bool ForEachSpriteCollisionCheck(TSEffectFixedLineMove flight, int camp, bool isPenetrate)
    {
        var check = flight.Effect.EffectColliderCheck;
        var bounds = flight.collider!.Bounds;
        var touched = SpriteManager.I[(SpriteCampEnum)camp].Active
            .Where(unit => unit.IsStanding && IsNear(unit) && !check.IsCollidedTarget(unit.Data.Id) && IsTouched(unit))
            .Take(isPenetrate ? 1 : int.MaxValue)
            .ToList();

        foreach (var unit in touched)
        {
            check.AddCollidedTarget(unit.Data.Id, unit.MoveComp.collider!.Bounds.Nearest(flight.currPos));
            Box?.Touch(unit);
        }

        return touched.Count > 0;

        bool IsNear(TActor unit) => Vector3.DistanceSquared(unit.MoveComp.WorldPos, flight.currPos) <= 1;

        bool IsTouched(TActor unit) => unit.MoveComp.collider.Alive?.Bounds.Overlaps(bounds) == true;
    }
}
