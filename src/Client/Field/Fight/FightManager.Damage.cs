using Game.Fight.Buff;
using Game.Fight.Skill;
using static Game.Data.PropTypeEnum;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

// Damage calculation. Monsters and heroes take damage; soldiers on towers can't be hurt.
public sealed partial class FightManager
{
    /// <summary>Up to this level, a soldier's attack comes from the table. Each further level adds about 20%.</summary>
    const int LastLevelFromTable = 10;

    /// <summary>A soldier keeps up with the monsters by gaining one level per this many levels of the field.</summary>
    const int FieldLevelsPerLevel = 10;

    /// <summary>Limits for a hero's strength, so that weak heroes still matter and strong ones don't win alone.</summary>
    const float MinStrength = .4f, MaxStrength = 1.6f;

    /// <summary>Expected hero levels per stage.</summary>
    const float LevelsPerStage = .8f;

    /// <summary>A hero's damage as a fraction of a trained soldier's attack.</summary>
    const float HeroShare = .12f;

    /// <summary>Applies a skill's hit to one actor.</summary>
    /// <param name="multiple">Damage factor from a buff; 0 if there is none.</param>
    public void CalculateHurt(TBaseSkill skill, TActor attacker, TActor target, float multiple)
    {
        if (attacker.Data.IsEnemy)
        {
            int damage = Hurt3(attacker);
            target.FightComp.Hurt(damage, SkillUtils.GetSkillHurtColor(attacker), attacker);
            BuffUtils.AddHitBuff(skill.Row.HitBuff, target, damage, attacker);
        }
        else if (target.Data.IsSolider && attacker.Data.IsHero)
        {
            // A hero who attacks a soldier of their own side damages the ice around them.
            var ice = target.FightComp.BuffData.FindBuff(BuffTypeEnum.IceFrozen) as Buff_115;
            ice?.HpChange(-MetaConfig.FreezeHeroDmg);
        }
        else
        {
            int hurt = attacker.FightComp.BuffData.CheckAttackBuff(HurtOf(attacker, target));
            CalculateHurtEnd(skill.Row, attacker, target, hurt, multiple);
            ColorChangeAndHitEffect(skill.Row, attacker, target);
        }
    }

    /// <summary>Damage of the projectiles and hit boxes of a hero, the dragon or a summon, regardless of the target.</summary>
    public static int GetProjectileHurt(TActor attacker) => attacker.Data switch
    {
        { IsHero: true } => GetHeroHurt(attacker),
        { IsDragon: true } => GetDragonHurt(attacker),
        _ => attacker.Data.GetAttribute(SPRITE_ATK),
    };

    /// <summary>Damage of a hero regardless of the target, including the hero's attack buffs.</summary>
    public static int GetHeroHurt(TActor attacker) => attacker.FightComp.BuffData.CheckAttackBuff(Hurt2(attacker, null));

    /// <summary>Returns a hero's damage, increased by this fraction; 0 if there is no hero.</summary>
    public static int CalculateHurtByHero(TActor? attacker, float attackBuffVal) =>
        attacker == null ? 0 : (int)((1 + attackBuffVal) * GetHeroHurt(attacker));

    /// <summary>The dragon gets stronger with the castle's level, just like the soldiers trained there.</summary>
    public static int GetDragonHurt(TActor attacker)
    {
        float shareOfSoldier = attacker.Data.GetAttribute(SPRITE_ATK) / 100f;
        return Math.Max(1, (int)(shareOfSoldier * TrainedAttack((int)SkillTypeEnum.ARCHER)));
    }

    /// <summary>
    /// Damage of a hero. Based on a trained soldier of the kind that the hero leads, and adjusted by how the hero's attack compares with
    /// the usual one at the player's stage. The attack itself can't be used, because it is balanced for the stages.
    /// </summary>
    public static int Hurt2(TActor hero, TActor? target)
    {
        var row = CH<CR8Hero>.I(hero.Data.SpriteId)!;
        int stage = TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Id;
        int usualLevel = Math.Max(1, (int)(stage * LevelsPerStage));
        float usual = CH<CR8HeroLv>.I(usualLevel)?.Atk.ElementAtOrDefault(1) ?? 0;
        if (usual <= 0) usual = 1;

        float strength = Math.Clamp(hero.Data.GetAttribute(SPRITE_ATK) / usual, MinStrength, MaxStrength);
        double bonus = target == null ? 1 : SpritePropUtils.GetBonusFactor(HERO_ATTACK_ADD, target.Data.SpriteSubType);
        return (int)Math.Max(1, HeroShare * strength * bonus * TrainedAttack(row.SoldiersType));
    }

    /// <summary>Damage of a soldier.</summary>
    public static int Hurt(TActor attacker, TActor target)
    {
        var data = attacker.Data;
        float fromBarracks = Math.Max(1, data.GetAttribute(SPRITE_ATTACK_EVOPARAM));
        int kind = data.SpriteSubType;
        int level = SkillUtils.CalcSkillUpSoldierLevelByHurt(kind, data.Level);
        if (level <= LastLevelFromTable) return (int)(data.GetAttribute(SPRITE_ATK) * fromBarracks);

        float attack = BaseAttackOf(kind) * (float)SpritePropUtils.GetBonusFactor(SOLDIER_ATTACK_ADD, kind) * fromBarracks;
        int raised = (int)(SpritePropUtils.GetBonusFactor(MONSTER_HURT_ADD, target.Data.SpriteSubType) * attack);

        float trained = LEvolution.I.GetEvolutionData(kind).TotalExp / MetaConfig.StageEvolutionRate;
        int levelsAhead = level * FieldLevelsPerLevel - LevelGameData.I.FieldLevel;
        return (int)(MathF.Pow(MetaConfig.SoilderHurtParm0, trained + levelsAhead) * raised);
    }

    /// <summary>Damage of an enemy.</summary>
    public static int Hurt3(TActor attacker)
    {
        int kind = attacker.Data.SpriteSubType;
        double attack = attacker.Data.GetAttribute(SPRITE_ATK)
            / SpritePropUtils.GetBonusFactor(MONSTER_ATTACK_REDUCE, kind) / SpritePropUtils.GetBonusFactor(HERO_HURT_REDUCE, kind);
        return (int)Math.Max(1, attack);
    }

    /// <summary>Damage of the attacker's hit on that target.</summary>
    static int HurtOf(TActor attacker, TActor target) => attacker.Data switch
    {
        { IsHero: true } => Hurt2(attacker, target),
        { IsDragon: true } or { IsSummon: true } => GetProjectileHurt(attacker),
        _ => Hurt(attacker, target),
    };

    /// <summary>Applies the damage and buffs of a skill.</summary>
    static void CalculateHurtEnd(CR8Skill skill, TActor attacker, TActor target, int hurt, float multiple)
    {
        int raised = multiple > 0 ? (int)(hurt * multiple) : hurt;
        raised = target.FightComp.BuffData.CheckHurtMultipleBuff(raised);
        if (attacker.Data.IsHero)
        {
            // For heroes, the factors only apply to the buffs. Add these first, because a target killed by the hit can't receive buffs.
            AddHitBuffs(skill, attacker, target, raised);
            Strike(skill, attacker, target, hurt);
            return;
        }

        bool hasBlow = skill.Target != (int)SkillTargetTypeEnum.FRIEND && !SkillUtils.IsReplaceGeneralAttack(skill);
        if (hasBlow) Strike(skill, attacker, target, raised);
        AddHitBuffs(skill, attacker, target, raised);
    }

    static void Strike(CR8Skill skill, TActor attacker, TActor target, int hurt)
    {
        SkillLog.Hit(skill, target, hurt);
        target.FightComp.Hurt(hurt, SkillUtils.GetSkillHurtColor(attacker), attacker);
    }

    /// <summary>Applies the skill's buffs to the target, or to the ground at its position.</summary>
    static void AddHitBuffs(CR8Skill skill, TActor attacker, TActor target, int hurt)
    {
        if (skill.Target != (int)SkillTargetTypeEnum.Call)
        {
            BuffUtils.AddHitBuff(skill.HitBuff, target, hurt, attacker);
            return;
        }

        foreach (int buff in skill.HitBuff)
            BuffUtils.AddNoTargetBuffLogic(buff, new(hurt, target.WorldPos), attacker);
    }

    /// <summary>Attack of a soldier at the level that the castle trains, including the bonus from the barracks.</summary>
    static float TrainedAttack(int kind)
    {
        int level = Level.GameLevelManager.I.Soldier?.GetSoldierLevel() ?? 1;
        float fromBarracks = Math.Max(1, LEvolution.I.GetEvolutionData(kind).ConfigData?.Attack ?? 1);
        return (CH<CR8Soldier>.I(CR8Soldier.IdOf(kind, level))?.SoldierAtk ?? 1) * fromBarracks;
    }

    /// <summary>Attack at the last level for which it comes from the table.</summary>
    static int BaseAttackOf(int kind)
    {
        float rowId = (SkillTypeEnum)kind switch
        {
            SkillTypeEnum.ARCHER => MetaConfig.Archer,
            SkillTypeEnum.FIRE_MAGE => MetaConfig.Master,
            SkillTypeEnum.ICE_MAGE => MetaConfig.Ice,
            SkillTypeEnum.TOX => MetaConfig.Warlock,
            _ => 0,
        };
        return CH<CR8Soldier>.I((int)rowId)?.SoldierAtk ?? 1;
    }
}
