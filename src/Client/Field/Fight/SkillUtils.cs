using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Fight.Skill.SkillTriggerModeEnum;

namespace Game.Fight.Skill;

/// <summary>Skills during a fight: choosing the next one, finding targets, and creating projectiles, hit boxes and summons.</summary>
public static partial class SkillUtils
{
    /// <summary>
    /// Chooses the next attack of a soldier or the dragon. Skills that are due after a number of attacks come first, then those with a
    /// random chance, then the best one that replaces the plain attack. Returns null for the plain attack itself.
    /// </summary>
    public static TBaseSkill? SoldierSkillTriggerLogic(Sprite.Fight.SkillData skills)
    {
        int attacks = skills.CommonSkillUseCount;
        if (skills.GetSkills(AttackCount)?.Find(skill => skill.Row.ModeParam <= attacks) is { } counted)
        {
            skills.ResetCommonSkillUseCount();
            return counted;
        }

        var drawn = skills.GetSkills(Probability) is { } byChance ? Draw(byChance) : null;
        return drawn ?? skills.GetSkills(Replace)?.MaxBy(skill => skill.Row.Quality);
    }

    /// <summary>Returns null if the skill has no table row, or one with an unknown type of range.</summary>
    public static TBaseSkill? GetSkillInfo(TActor actor, int skillId)
    {
        if (CH<CR8Skill>.I(skillId) is not { } row) return null;

        return (SkillAttackRangeTypeEnum)row.TargetRange switch
        {
            SkillAttackRangeTypeEnum.SINGLE_ATTACK => new CommonSingleSkill(actor, row),
            SkillAttackRangeTypeEnum.GROUP_ATTACK => new CommonGroupSkill(actor, row),
            SkillAttackRangeTypeEnum.RECT_GROUP_ATTACK => new RectGroupSkill(actor, row),
            _ => null,
        };
    }

    /// <summary>Returns a random other soldier on a tower; null if there is none.</summary>
    public static TActor? RandomGetFriendTarget(TActor actor)
    {
        var others = MapGameData.I.MapTowerInfo.GetAllSoldier();
        others.Remove(actor.Data);
        return RandomUtils.RandomOne(others) is { } friend ? GameLevelManager.I.Soldier?.GetSoldierDataByID(friend.Id) : null;
    }

    /// <summary>
    /// Creates the projectiles and hit boxes of a skill. Only heroes, summons and the dragon have them, not soldiers and monsters.
    /// </summary>
    /// <param name="target">The target of the skill; null to use the direction that the actor is facing.</param>
    public static void NewSkillBullet(TActor actor, CR8Skill skill, TActor? target)
    {
        if (!actor.Data.IsHero && !actor.Data.IsSummon && !actor.Data.IsDragon) return;
        if (skill.BulletGroup < 1 && skill.ImpactID is []) return;

        var forward = target == null
            ? actor.AnimComp.Forward
            : Vector3Utils.GetVector3Dir(actor.WorldPos, target.WorldPos, isNormalized: true);
        var cast = new SkillCast(actor, skill, FightManager.GetProjectileHurt(actor), forward, actor.WorldPos);

        if (skill.BulletGroup > 0) BulletMgr.I.SpawnGroup(skill.BulletGroup, cast);
        foreach (int id in skill.ImpactID)
        {
            if (CH<CR8ImpactBox>.I(id) is { } box) HitBoxMgr.I.SpawnHitBox(box, cast, box.LiveTmie);
        }
    }

    /// <summary>Creates the skill's summons, who fight on their own for a while.</summary>
    public static void NewTriggerSummon(THero hero, CR8Skill skill)
    {
        foreach (int id in skill.SummonID)
        {
            if (CH<CR8Summon>.I(id) is { } summon)
                GameLevelManager.I.Summon?.CreateSummon(new(summon, FightManager.GetHeroHurt(hero), hero.WorldPos));
        }
    }

    /// <summary>Whether there is an enemy in range of a hero's active skill. For skills without hit boxes, any distance counts.</summary>
    public static bool CanStrike(THero hero)
    {
        if (hero.FightComp.SkillData.GetSkills(Active) is not [var active, ..]) return false;

        float range = active.Row.ImpactID.Max(id => ReachOf(CH<CR8ImpactBox>.I(id))) ?? float.MaxValue;
        return SpriteManager.I.FindEnemiesAround(hero.WorldPos, range) is not [];
    }

    /// <summary>Returns the target of an active skill, which is the nearest enemy.</summary>
    public static TActor? GetTarget(THero hero) => SpriteManager.I.FindNearTarget(hero.WorldPos);

    /// <summary>Whether the skill replaces the plain attack. Such a skill does no damage itself, but applies its buffs.</summary>
    public static bool IsReplaceGeneralAttack(CR8Skill skill) => skill.Mode == (int)Replace;

    /// <summary>Returns the colour of damage numbers. Each kind of soldier has its own.</summary>
    public static int GetSkillHurtColor(TActor attacker) => attacker.Data switch
    {
        { IsSummon: true } or { IsHero: true } => ColorConst.DEFAULT_HURT_COLOR,
        { IsDragon: true } => ColorConst.RANGE_HURT_COLOR,
        var other => ColorOfKind(other.SpriteId / CR8Soldier.IdsPerKind),
    };

    static int ColorOfKind(int kind) => (SkillTypeEnum)kind switch
    {
        SkillTypeEnum.FIRE_MAGE => ColorConst.RANGE_HURT_COLOR,
        SkillTypeEnum.ICE_MAGE => ColorConst.BUFF_SLOW_DOWN_COLOR,
        SkillTypeEnum.TOX => ColorConst.BUFF_POISON_COLOR,
        _ => ColorConst.DEFAULT_HURT_COLOR,
    };

    /// <summary>Distance between the hero and the far end of the hit box, which is a circle or a rectangle.</summary>
    static float? ReachOf(CR8ImpactBox? box)
    {
        if (box == null) return null;

        float fromMiddle = box.ImpactBoxRangeParam switch
        {
            [_, var depth] => depth / 2,
            [var radius] => radius,
            _ => 0,
        };
        return box.ImpactBoxOffset.ElementAtOrDefault(1) + fromMiddle;
    }

    /// <summary>Chooses at most one skill at random. The chances are in thousandths and add up.</summary>
    static TBaseSkill? Draw(List<TBaseSkill> skills)
    {
        int drawn = RandomUtils.Range(1, 1001);
        foreach (var skill in skills)
        {
            if (drawn <= skill.Row.ModeParam) return skill;

            drawn -= skill.Row.ModeParam;
        }

        return null;
    }
}
