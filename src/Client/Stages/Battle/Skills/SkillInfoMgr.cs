namespace Dizi.Game.Sprite.Skill;

/// <summary>One skill of one unit. It can have a part that shoots bullets, and one that acts directly.</summary>
public sealed class SkillInfoMgr
{
    readonly TActor actor;

    /// <exception cref="InvalidDataException">A row that the skill needs is missing or incomplete.</exception>
    public SkillInfoMgr(TActor caster, CArmySkill row)
        : this(caster, row, [.. SpriteSkillUtils.Rows<CArmySkillEffectBox>(row.EffectBox)]) { }

    SkillInfoMgr(TActor caster, CArmySkill row, CArmySkillEffectBox[] directBoxes)
    {
        actor = caster;
        skill = row;
        if (directBoxes.Length > 0) nonBulletSkillInfo = new(caster, row, directBoxes);
        if (row.ShootType != 0)
            bulletSkillInfo = new(caster, row, SpriteSkillUtils.Row<CBullet>(row.Bullet.FirstOrDefault()));
    }

    public CArmySkill skill { get; }
    public BulletSkillInfo? bulletSkillInfo { get; }
    public NonBulletSkillInfo? nonBulletSkillInfo { get; }

    /// <summary>Creates a skill that consists of one normal hit, without any effects.</summary>
    public static SkillInfoMgr CreateNormalHit(TActor caster, int skillId) => new(
        caster,
        new() { Id = skillId, RealseTime = [0] },
        [new() { Offset = [0, 0], TargetLim = 1, EffectType = (int)EffectTypeEnum.NORMAL_HURT, EffectParams = [10000] }]);

    public SkillCalculateHurtTriggerTypeEnum GetSkillCalculateHurtTriggerType() =>
        skill.Bullet.FirstOrDefault() > 0
            ? SkillCalculateHurtTriggerTypeEnum.BULLET_TRIGGER
            : SkillCalculateHurtTriggerTypeEnum.TIME_TRIGGER;

    /// <summary>Casts the skill. If an earlier cast is still in progress, it continues.</summary>
    public void PlaySkillEffect(TActor? target)
    {
        if (bulletSkillInfo != null) actor.EffectComp.EffectPlayer.Play(new(bulletSkillInfo, target));
        if (nonBulletSkillInfo != null) actor.EffectComp.EffectPlayer.Play(new(nonBulletSkillInfo, target));
    }

    public void ShowEffectObjActivity(bool active) => bulletSkillInfo?.ShowObjActivity(active);

    /// <summary>Removes all bullets that are in the air.</summary>
    public void ResetEffect() => bulletSkillInfo?.ResetEffect();
    public void Dispose() => bulletSkillInfo?.Dispose();
}
