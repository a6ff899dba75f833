using Game.Data;
using Game.Fight.Skill;
using Game.Map;
using static Game.Data.PropTypeEnum;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

// What a blow takes. Enemies are hurt; a soldier on a tower can't be.
public sealed partial class FightManager
{
    /// <summary>Up to this level a soldier has the attack of its row; beyond, a fifth more for each level.</summary>
    const int LastLevelOfRows = 10;

    /// <summary>The hit of a skill on one actor.</summary>
    public void CalculateHurt(TBaseSkill skill, TActor attacker, TActor target)
    {
        int hurt = attacker.Data.IsEnemy ? Hurt3(attacker) : Hurt(attacker, target);
        if (attacker.Data.IsEnemy || skill.Row.Target != (int)SkillTargetTypeEnum.FRIEND)
            target.FightComp.Hurt(hurt, SkillUtils.GetSkillHurtColor(attacker), attacker);

        if (!attacker.Data.IsEnemy) ColorChangeAndHitEffect(skill.Row, attacker, target);
    }

    /// <summary>What a soldier deals.</summary>
    public static int Hurt(TActor attacker, TActor target)
    {
        var data = attacker.Data;
        float fromBarracks = Math.Max(1, data.GetAttribute(SPRITE_ATTACK_EVOPARAM));
        if (data.Level <= LastLevelOfRows) return (int)(data.GetAttribute(SPRITE_ATK) * fromBarracks);

        int kind = data.SpriteSubType;
        float attack = BaseAttackOf(kind) * (float)(Bonus(SOLDIER_ATTACK_ADD, kind) + 1) * fromBarracks;
        int raised = (int)((Bonus(MONSTER_HURT_ADD, target.Data.SpriteSubType) + 1) * attack);
        float steps = LEvolution.I.GetEvolutionData(kind).TotalExp / MetaConfig.StageEvolutionRate + (data.Level * 10 - GameData.I.LevelData.FieldLevel);
        return (int)(MathF.Pow(MetaConfig.SoilderHurtParm0, steps) * raised);
    }

    /// <summary>What an enemy deals.</summary>
    public static int Hurt3(TActor attacker)
    {
        int kind = attacker.Data.SpriteSubType;
        double attack = attacker.Data.GetAttribute(SPRITE_ATK) / (Bonus(MONSTER_ATTACK_REDUCE, kind) + 1) / (Bonus(HERO_HURT_REDUCE, kind) + 1);
        return (int)Math.Max(1, attack);
    }

    static double Bonus(PropTypeEnum type, int subType) => GameData.I.PlayerData.PropData.GetPropInfo(type, subType);

    /// <summary>Of the last level that has a row of its own.</summary>
    static int BaseAttackOf(int kind)
    {
        float row = kind switch { 1 => MetaConfig.Archer, 2 => MetaConfig.Master, 3 => MetaConfig.Ice, 4 => MetaConfig.Warlock, _ => 0 };
        return CH<CR8Soldier>.I((int)row)?.SoldierAtk ?? 1;
    }
}
