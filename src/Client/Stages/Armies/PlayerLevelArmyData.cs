namespace Dizi;

/// <summary>A stage as the owner of its army. Its hero ids are the hero's row id times 1000, plus the hero's level.</summary>
public class PlayerLevelArmyData : IPlayerArmyData
{
    public const int HeroIdFactor = 1000;

    readonly OrderedDictionary<long, HeroData> heroes = [];

    public PlayerLevelArmyData(LevelRules rules)
    {
        Rules = rules;
        Formation = TableSet.ReadFormation(rules.Formation);
        foreach (int id in Formation.SelectMany(row => row).Where(id => id > ArmyConfig.MaxArmyId))
            if (CreateLevelCampHeroInfo(id, rules) is { } hero) heroes[id] = new HeroData(hero, id);
    }

    public LevelRules Rules { get; }
    public List<int[]> Formation { get; }

    /// <summary>Returns null if the tables don't contain the hero or the level.</summary>
    public static DefenseCampHeroInfo? CreateLevelCampHeroInfo(int heroId, LevelRules rules)
    {
        var (cfgId, level) = Math.DivRem(heroId, HeroIdFactor);
        if (CH<CR8Hero>.I(cfgId) is not { } hero || CH<CR8HeroLv>.I(level) is not { } growth) return null;

        var stars = TableSet.Current.Get<CR8HeroEvolution>(hero.StarRating);
        return new DefenseCampHeroInfo
        {
            CfgID = cfgId,
            Level = level,
            atk = (long)(rules.HeroAtk * Value(growth.Atk, stars.Atk)),
            def = Value(growth.Def, stars.Def),
            hp = (long)(rules.HeroHp * Value(growth.Hp, stars.Hp)),
            power = growth.CombatPoints.ElementAtOrDefault(hero.StarRating - 1),
        };

        // In both lists, the second entry is the value.
        static long Value(IReadOnlyList<int> atLevel, IReadOnlyList<int> factor) => (long)atLevel[1] * factor[1] / ArmyFormationUtils.Whole;
    }

    /// <summary>The row id of the first hero; 0 without one.</summary>
    public int GetFirstHeroCfgId() => heroes.Values.FirstOrDefault()?.ModelId ?? 0;

    public HeroData? GetHeroById(long heroId) => heroes.GetValueOrDefault(heroId);
    public int GetPlayerCityLevel() => Rules.CityLevel;
    public bool IsFromLevel() => true;
}

public sealed class PlayerLevelSpecialArmyData(CLevelSpecialCustom row) : PlayerLevelArmyData(row);
