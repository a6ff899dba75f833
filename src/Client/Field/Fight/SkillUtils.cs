using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Fight.Skill.SkillTriggerModeEnum;

namespace Game.Fight.Skill;

/// <summary>Skills in a fight: which one comes next, whom it reaches, and what it sends out.</summary>
public static partial class SkillUtils
{
    /// <summary>
    /// Chooses a soldier's next attack: a skill that is due after some attacks, else one drawn at random, else the best one that replaces
    /// the plain attack. Null for the plain attack itself.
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

    /// <summary>Null for a row that hits nobody.</summary>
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

    /// <summary>Any other soldier on a tower; null if there is none.</summary>
    public static TActor? RandomGetFriendTarget(TActor actor)
    {
        var others = MapGameData.I.MapTowerInfo.GetAllSoldier();
        others.Remove(actor.Data);
        return RandomUtils.RandomOne(others) is { } friend ? GameLevelManager.I.Soldier?.GetSoldierDataByID(friend.Id) : null;
    }

    /// <summary>
    /// Adds what flies from a hero, a summon or the dragon, and the boxes that strike around him. Soldiers and monsters have none.
    /// </summary>
    /// <param name="target">Whom the skill is aimed at; without anybody it goes where the actor looks.</param>
    public static void NewSkillBullet(TActor actor, CR8Skill skill, TActor? target)
    {
        if (!actor.Data.IsHero && !actor.Data.IsSummon && !actor.Data.IsDragon) return;
        if (skill.BulletGroup < 1 && skill.ImpactID is []) return;

        var forward = target == null
            ? actor.AnimComp.Forward
            : Vector3Utils.GetVector3Dir(actor.WorldPos, target.WorldPos, isNormalized: true);
        var cast = new SkillCast(actor, skill, FightManager.CarriedHurt(actor), forward, actor.WorldPos);

        if (skill.BulletGroup > 0) BulletMgr.I.SpawnGroup(skill.BulletGroup, cast);
        foreach (int id in skill.ImpactID)
        {
            if (CH<CR8ImpactBox>.I(id) is { } box) HitBoxMgr.I.SpawnHitBox(box, cast, box.LiveTmie);
        }
    }

    /// <summary>Calls those who fight beside the hero for a while.</summary>
    public static void NewTriggerSummon(THero hero, CR8Skill skill)
    {
        foreach (int id in skill.SummonID)
        {
            if (CH<CR8Summon>.I(id) is { } summon)
                GameLevelManager.I.Summon?.CreateSummon(new(summon, FightManager.GetHeroHurt(hero), hero.WorldPos));
        }
    }

    /// <summary>Whether a hero's active skill would strike anybody now. Only blows have a limited reach.</summary>
    public static bool CanStrike(THero hero)
    {
        if (hero.FightComp.SkillData.GetSkills(Active) is not [var active, ..]) return false;

        float reach = active.Row.ImpactID.Max(id => ReachOf(CH<CR8ImpactBox>.I(id))) ?? float.MaxValue;
        return SpriteManager.I.FindEnemiesAround(hero.WorldPos, reach) is not [];
    }

    /// <summary>Whom an active skill is aimed at: the nearest enemy in the field.</summary>
    public static TActor? GetTarget(THero hero) => SpriteManager.I.FindNearTarget(hero.WorldPos);

    /// <summary>Whether the skill replaces the plain attack. Such a skill has no hit of its own, but brings its buffs.</summary>
    public static bool IsReplaceGeneralAttack(CR8Skill skill) => skill.Mode == (int)Replace;

    /// <summary>The colour of the numbers. Each kind of soldier has its own.</summary>
    public static int GetSkillHurtColor(TActor attacker) => attacker.Data switch
    {
        { IsSummon: true } or { IsHero: true } => ColorConst.DEFAULT_HURT_COLOR,
        { IsDragon: true } => ColorConst.RANGE_HURT_COLOR,
        var tower => ColorOfKind(tower.SpriteId / CR8Soldier.IdsPerKind),
    };

    static int ColorOfKind(int kind) => (SkillTypeEnum)kind switch
    {
        SkillTypeEnum.FIRE_MAGE => ColorConst.RANGE_HURT_COLOR,
        SkillTypeEnum.ICE_MAGE => ColorConst.BUFF_SLOW_DOWN_COLOR,
        SkillTypeEnum.TOX => ColorConst.BUFF_POISON_COLOR,
        _ => ColorConst.DEFAULT_HURT_COLOR,
    };

    /// <summary>How far it is from the hero to the end of a circle or, along the blow, of a rectangle.</summary>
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

    /// <summary>The chances stand in thousandths, one after another on one scale.</summary>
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
