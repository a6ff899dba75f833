using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi;

// Health, attack and defence of soldiers. A ratio of 0 or less is ignored.
public static partial class ArmyFormationUtils
{
    /// <summary>A factor of 1, in ten-thousandths.</summary>
    public const int Whole = 10000;

    public static int GetArmyPlayerAttribute(int type, int baseValue, int cityLevel, int armyType, float ratio = -1)
    {
        if (ArmyConfig.GetArmyLevelData(armyType, cityLevel) is not { } factors) return baseValue;

        return Scaled(ApplyLevelFactor(type, baseValue, factors), ratio);
    }

    /// <summary>Health and attack are multiplied by the stage's difficulty. If this results in less than 1, returns 1.</summary>
    public static int GetArmyLevelAttribute(int type, int baseValue, LevelRules level, int armyType, float ratio = -1)
    {
        if (ArmyConfig.GetArmyLevelData(armyType, level.CityLevel) is not { } factors) return baseValue;

        long value = ApplyLevelFactor(type, baseValue, factors);
        if (type is not (SPRITE_MAX_HP or SPRITE_ATK)) return Scaled(value, ratio);

        value = (long)(value * level.DifficultyNum);
        return value < 1 ? 1 : Scaled(value, ratio);
    }

    public static int Scaled(long value, float ratio = -1)
    {
        long scaled = ratio > 0 ? (long)(value * ratio) : value;
        return (int)Math.Min(scaled, int.MaxValue);
    }

    static long ApplyLevelFactor(int type, long baseValue, CArmyLevel factors)
    {
        long factor = type switch
        {
            SPRITE_MAX_HP => factors.Hp,
            SPRITE_ATK => factors.Attack,
            SPRITE_DEF => factors.Def,
            _ => Whole,
        };
        return baseValue * factor / Whole;
    }
}
