using Game.Data;

namespace UI;

/// <summary>What the numbers of buff properties mean to the player.</summary>
public static class PlayerBuffHelper
{
    /// <summary>The bonus to what a soldier carries: the player's own, and that of a hero's skill.</summary>
    public const int SOLDIER_LOAD_UP = 51012, TROOP_SOLDIER_LOAD_UP = 61012;

    const int BaseLoadRow = 543;

    /// <summary>Every technology of the alliance is known to be complete. Whoever changes them clears it.</summary>
    public static bool TechDonateFull { get; set; }

    /// <summary>Fractional properties travel in ten-thousandths.</summary>
    public static float GetRealPropValue(CBuffProperty? row, float value) => row is { ValueType: not 0 } ? value / 10000 : value;

    /// <inheritdoc cref="GetRealPropValue(CBuffProperty, float)"/>
    public static float GetRealPropValue(int valueID, float value) => GetRealPropValue(CH<CBuffProperty>.I(valueID), value);

    /// <summary>The property's own words around the value, such as "Attack +15%".</summary>
    public static string GetPropDes(CBuffProperty? row, float value) =>
        row == null ? $"{value}" : LocalizationMgr.Format(row.Name, row.ValueType != 0 ? $"{value / 100}%" : $"{value}");

    /// <inheritdoc cref="GetPropDes(CBuffProperty, float)"/>
    public static string GetPropDes(int valueID, float value) => GetPropDes(CH<CBuffProperty>.I(valueID), value);

    /// <summary>What one soldier of a line-up carries; below 0 without any heroes.</summary>
    public static float GetSingleSoldierLoad(int teamIndex)
    {
        var data = GameData.I;
        double bonus = data.PlayerData.PropData.GetPropValue(SOLDIER_LOAD_UP, true);
        foreach (var member in data.LineUpData.GetLineUpDataByIndex(teamIndex)?.heroes ?? [])
            if (data.HeroData.GetHeroById(member.heroID) is { } hero) bonus += GetSoldierLoadUp_Hero(hero);
        return (float)(CH<CR8Config>.I(BaseLoadRow)?.Val ?? 0) * (float)(bonus + 1);
    }

    /// <summary>The share that a hero's passive skills add to the load.</summary>
    public static double GetSoldierLoadUp_Hero(HeroData hero)
    {
        // The first skill slot is that of the active skill.
        var skills = (hero.HeroCfg?.PassiveSkill ?? []).Select((baseId, index) => SkillLevel(hero, index + 1) is > 0 and var level
            ? CH<CR8HeroPassiveSkill>.I(baseId + level)
            : null);
        return skills.Sum(skill => skill?.BuffPropertyId == TROOP_SOLDIER_LOAD_UP ? GetRealPropValue(TROOP_SOLDIER_LOAD_UP, skill.Value) : 0.0);
    }

    /// <summary>The donation points for the red dot of the alliance's technologies; 0 while they are few or nothing needs them.</summary>
    public static int GetAllianceTechDonateNum()
    {
        TechDonateFull = TechDonateFull || GameData.I.AllianceTechData.techLineData.SelectMany(line => line).OfType<AllianceTechData>()
            .GroupBy(tech => tech.groupId).All(group => group.Any(tech => tech.curLevel == tech.techCfg?.MaxLv));
        if (TechDonateFull) return 0;

        PlayerAssetsMgr.I.GetAllianceTechShowAction(out long points, out _);
        return points >= MetaConfig.Alliance_Technology_Red_Dot ? (int)points : 0;
    }

    static int SkillLevel(HeroData hero, int slot) => CH<CR8HeroLv>.RawList()
        .Where(row => row.Id <= hero.Level).Select(row => row.SkillLevel.ElementAtOrDefault(slot)).LastOrDefault(level => level != 0);
}
