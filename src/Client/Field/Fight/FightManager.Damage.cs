using Game.Fight.Buff;
using Game.Fight.Skill;
using static Game.Data.PropTypeEnum;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

// What a blow takes. Enemies are hurt; a soldier on a tower can't be.
public sealed partial class FightManager
{
    /// <summary>Up to this level a soldier has the attack of its row; beyond, a fifth more for each level.</summary>
    const int LastLevelOfRows = 10;

    /// <summary>A soldier keeps up with the field when he rises by one level in this many of its levels.</summary>
    const int FieldLevelsPerLevel = 10;

    /// <summary>A hero far behind his stage still counts for something, and one far ahead doesn't win alone.</summary>
    const float LeastStrength = .4f, MostStrength = 1.6f;

    /// <summary>How many levels a hero usually rises with each stage.</summary>
    const float LevelsPerStage = .8f;

    /// <summary>How much of a trained soldier's attack a hero's blow has.</summary>
    const float HeroShare = .12f;

    /// <summary>Applies the hit of a skill to one actor.</summary>
    /// <param name="multiple">A buff lets this blow count that many times; 0 for none.</param>
    public void CalculateHurt(TBaseSkill skill, TActor attacker, TActor target, float multiple)
    {
        if (attacker.Data.IsEnemy)
        {
            int blow = Hurt3(attacker);
            target.FightComp.Hurt(blow, SkillUtils.GetSkillHurtColor(attacker), attacker);
            BuffUtils.AddHitBuff(skill.Row.HitBuff, target, blow, attacker);
        }
        else if (target.Data.IsSolider && attacker.Data.IsHero)
        {
            // He breaks the ice in which one of his own is caught.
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

    /// <summary>What the bullets and hit boxes of a hero, the dragon or a summon carry, whomever they meet.</summary>
    public static int CarriedHurt(TActor attacker) => attacker.Data switch
    {
        { IsHero: true } => GetHeroHurt(attacker),
        { IsDragon: true } => GetDragonHurt(attacker),
        _ => attacker.Data.GetAttribute(SPRITE_ATK),
    };

    /// <summary>What a hero's bullets, hit boxes and summons carry.</summary>
    public static int GetHeroHurt(TActor attacker) => attacker.FightComp.BuffData.CheckAttackBuff(Hurt2(attacker, null));

    /// <summary>A hero's blow with that share more; 0 without a hero.</summary>
    public static int CalculateHurtByHero(TActor? attacker, float attackBuffVal) =>
        attacker == null ? 0 : (int)((1 + attackBuffVal) * GetHeroHurt(attacker));

    /// <summary>The dragon grows with the castle that feeds it, like the soldiers whom that trains.</summary>
    public static int GetDragonHurt(TActor attacker)
    {
        float shareOfSoldier = attacker.Data.GetAttribute(SPRITE_ATK) / 100f;
        return Math.Max(1, (int)(shareOfSoldier * TrainedAttack((int)SkillTypeEnum.ARCHER)));
    }

    /// <summary>
    /// What a hero deals: as much as a soldier of the kind that he leads, more or less as he is ahead of his stage or behind. His own
    /// figures are made for the stages, where one blow would end a level of the field.
    /// </summary>
    public static int Hurt2(TActor hero, TActor? target)
    {
        var row = CH<CR8Hero>.I(hero.Data.SpriteId)!;
        int stage = TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Id;
        int usualLevel = Math.Max(1, (int)(stage * LevelsPerStage));
        float usual = CH<CR8HeroLv>.I(usualLevel)?.Atk.ElementAtOrDefault(1) ?? 0;
        if (usual <= 0) usual = 1;

        float strength = Math.Clamp(hero.Data.GetAttribute(SPRITE_ATK) / usual, LeastStrength, MostStrength);
        double bonus = target == null ? 1 : SpritePropUtils.Factor(HERO_ATTACK_ADD, target.Data.SpriteSubType);
        return (int)Math.Max(1, HeroShare * strength * bonus * TrainedAttack(row.SoldiersType));
    }

    /// <summary>What a soldier deals.</summary>
    public static int Hurt(TActor attacker, TActor target)
    {
        var data = attacker.Data;
        float fromBarracks = Math.Max(1, data.GetAttribute(SPRITE_ATTACK_EVOPARAM));
        int kind = data.SpriteSubType;
        int level = SkillUtils.CalcSkillUpSoldierLevelByHurt(kind, data.Level);
        if (level <= LastLevelOfRows) return (int)(data.GetAttribute(SPRITE_ATK) * fromBarracks);

        float attack = BaseAttackOf(kind) * (float)SpritePropUtils.Factor(SOLDIER_ATTACK_ADD, kind) * fromBarracks;
        int raised = (int)(SpritePropUtils.Factor(MONSTER_HURT_ADD, target.Data.SpriteSubType) * attack);

        float trained = LEvolution.I.GetEvolutionData(kind).TotalExp / MetaConfig.StageEvolutionRate;
        int ahead = level * FieldLevelsPerLevel - LevelGameData.I.FieldLevel;
        return (int)(MathF.Pow(MetaConfig.SoilderHurtParm0, trained + ahead) * raised);
    }

    /// <summary>What an enemy deals.</summary>
    public static int Hurt3(TActor attacker)
    {
        int kind = attacker.Data.SpriteSubType;
        double attack = attacker.Data.GetAttribute(SPRITE_ATK)
            / SpritePropUtils.Factor(MONSTER_ATTACK_REDUCE, kind) / SpritePropUtils.Factor(HERO_HURT_REDUCE, kind);
        return (int)Math.Max(1, attack);
    }

    /// <summary>What a blow of the attacker takes from that target.</summary>
    static int HurtOf(TActor attacker, TActor target) => attacker.Data switch
    {
        { IsHero: true } => Hurt2(attacker, target),
        { IsDragon: true } or { IsSummon: true } => CarriedHurt(attacker),
        _ => Hurt(attacker, target),
    };

    /// <summary>Strikes, and hands out what the skill brings besides the blow.</summary>
    static void CalculateHurtEnd(CR8Skill skill, TActor attacker, TActor target, int hurt, float multiple)
    {
        int raised = multiple > 0 ? (int)(hurt * multiple) : hurt;
        raised = target.FightComp.BuffData.CheckHurtMultipleBuff(raised);
        if (attacker.Data.IsHero)
        {
            // Only what a hero's blow brings is raised. It comes first, so that it also meets those whom the blow fells.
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

    /// <summary>Lays the skill's buffs on those whom it has hit, or on the ground there.</summary>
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

    /// <summary>The attack of a soldier whom the castle trains, with what the barracks add.</summary>
    static float TrainedAttack(int kind)
    {
        int level = Level.GameLevelManager.I.Soldier?.GetSoldierLevel() ?? 1;
        float fromBarracks = Math.Max(1, LEvolution.I.GetEvolutionData(kind).ConfigData?.Attack ?? 1);
        return (CH<CR8Soldier>.I(CR8Soldier.IdOf(kind, level))?.SoldierAtk ?? 1) * fromBarracks;
    }

    /// <summary>The attack on the last level that has a row of its own.</summary>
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
