namespace UI;

/// <summary>Calculates buff properties, and formats them for the player.</summary>
public static class PlayerBuffHelper
{
    /// <summary>Bonus to the load that a soldier can carry.</summary>
    public const int SOLDIER_LOAD_UP = 51012;

    /// <summary>Whether all of the alliance's technologies are known to be complete. Must be reset when they change.</summary>
    public static bool TechDonateFull { get; set; }

    /// <summary>Whether all of the alliance's technologies have reached their highest level.</summary>
    public static bool AreAllianceTechsComplete => TechDonateFull = TechDonateFull || IsAllianceTechComplete();

    /// <summary>Converts a property to its real value. Fractional properties are transmitted in ten-thousandths.</summary>
    public static float GetRealPropValue(CBuffProperty? row, float value) => (float)TableSet.RealValue(row, value);

    /// <inheritdoc cref="GetRealPropValue(CBuffProperty, float)"/>
    public static float GetRealPropValue(int valueID, float value) => GetRealPropValue(CH<CBuffProperty>.I(valueID), value);

    /// <summary>Formats a value for the player: 1500 is "15%", or "1500" where <see cref="CBuffProperty.ValueType"/> is 0.</summary>
    public static string Written(float value, int valueType) => valueType == 0 ? $"{value}" : $"{value / 100}%";

    /// <summary>Inserts the value into the property's text, for example "Attack +15%".</summary>
    public static string GetPropDes(CBuffProperty? row, float value) =>
        row == null ? $"{value}" : LocalizationMgr.Format(row.Name, Written(value, row.ValueType));

    /// <inheritdoc cref="GetPropDes(CBuffProperty, float)"/>
    public static string GetPropDes(int valueID, float value) => GetPropDes(CH<CBuffProperty>.I(valueID), value);

    /// <summary>Load that a soldier of a line-up can carry. The server calculates it in the same way.</summary>
    public static double GetSingleSoldierLoad(int teamIndex)
    {
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(teamIndex);
        return TableSet.Current.LoadOfSoldier(BonusWithHeroes(lineup, SOLDIER_LOAD_UP) / 10_000);
    }

    /// <summary>A property of the player, including the bonuses of a line-up's heroes. Fractions are in ten-thousandths.</summary>
    public static double BonusWithHeroes(Lineup? lineup, int property) =>
        PlayerPropGameData.Bonus(property) + BonusOfHeroes(lineup, property);

    /// <summary>The bonuses of a line-up's heroes to a property of the player. Fractions are in ten-thousandths.</summary>
    public static double BonusOfHeroes(Lineup? lineup, int property) =>
        FormulaCalculate.BonusesOf(FormulaCalculate.HeroesOf(lineup))
            .Where(bonus => bonus.Key == TableSet.PropertyByHero(property)).Sum(bonus => bonus.Value);

    /// <summary>
    /// Number of donation points to show in the red dot of the alliance's technologies. 0 if there are only a few, or nothing to donate to.
    /// </summary>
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
