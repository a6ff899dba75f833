namespace UI;

/// <summary>What the numbers of buff properties mean to the player.</summary>
public static class PlayerBuffHelper
{
    /// <summary>The bonus to what a soldier carries.</summary>
    public const int SOLDIER_LOAD_UP = 51012;

    /// <summary>Whether every technology of the alliance is known to be complete. Whoever changes them clears it.</summary>
    public static bool TechDonateFull { get; set; }

    /// <summary>Whether no technology of the alliance takes donations any more.</summary>
    public static bool AreAllianceTechsComplete => TechDonateFull = TechDonateFull || IsAllianceTechComplete();

    /// <summary>Fractional properties travel in ten-thousandths.</summary>
    public static float GetRealPropValue(CBuffProperty? row, float value) => (float)TableSet.RealValue(row, value);

    /// <inheritdoc cref="GetRealPropValue(CBuffProperty, float)"/>
    public static float GetRealPropValue(int valueID, float value) => GetRealPropValue(CH<CBuffProperty>.I(valueID), value);

    /// <summary>A value as the player reads it: 1500 is "15%", or "1500" where <see cref="CBuffProperty.ValueType"/> is 0.</summary>
    public static string Written(float value, int valueType) => valueType == 0 ? $"{value}" : $"{value / 100}%";

    /// <summary>The property's own words around the value, such as "Attack +15%".</summary>
    public static string GetPropDes(CBuffProperty? row, float value) =>
        row == null ? $"{value}" : LocalizationMgr.Format(row.Name, Written(value, row.ValueType));

    /// <inheritdoc cref="GetPropDes(CBuffProperty, float)"/>
    public static string GetPropDes(int valueID, float value) => GetPropDes(CH<CBuffProperty>.I(valueID), value);

    /// <summary>What one soldier of a line-up carries: the same sum as the server's.</summary>
    public static double GetSingleSoldierLoad(int teamIndex)
    {
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(teamIndex);
        return TableSet.Current.LoadOfSoldier(BonusWith(lineup, SOLDIER_LOAD_UP) / 10_000);
    }

    /// <summary>A property of the player's, with what a line-up's heroes add to it. Shares are in ten-thousandths.</summary>
    public static double BonusWith(Lineup? lineup, int property) => PlayerPropGameData.Bonus(property) + BonusOfHeroes(lineup, property);

    /// <summary>What a line-up's heroes add to a property of the player's, in ten-thousandths.</summary>
    public static double BonusOfHeroes(Lineup? lineup, int property) =>
        FormulaCalculate.BonusesOf(FormulaCalculate.HeroesOf(lineup))
            .Where(bonus => bonus.Key == TableSet.PropertyByHero(property)).Sum(bonus => bonus.Value);

    /// <summary>The donation points for the red dot of the alliance's technologies; 0 while they are few or nothing takes them.</summary>
    public static int GetAllianceTechDonateNum()
    {
        if (AreAllianceTechsComplete || !AllianceTechGameData.I.CheckTechIsShowRed()) return 0;

        PlayerAssetsMgr.I.GetAllianceTechShowAction(out long points, out _);
        return points >= MetaConfig.Alliance_Technology_Red_Dot ? (int)points : 0;
    }

    static bool IsAllianceTechComplete() => AllianceTechGameData.I.techLineData
        .SelectMany(line => line)
        .OfType<AllianceTechData>()
        .GroupBy(tech => tech.groupId)
        .All(group => group.Any(tech => tech.curLevel == tech.techCfg?.MaxLv));
}
