namespace Logic;

/// <summary>What line-ups are worth, by the formula that the server uses too.</summary>
public static class FormulaCalculate
{
    /// <summary>Set by the developer console: each strength is explained in the log.</summary>
    public static bool mIsShowLog;

    public static List<HeroData> HeroesOf(Lineup? info) =>
        [.. (info?.heroes ?? []).Select(member => HeroGameData.I.GetHeroById(member.heroID)).OfType<HeroData>()];

    public static LineupWorth WorthOf(IReadOnlyCollection<HeroData> heroes) => new(
        [.. heroes.Select(Leader)],
        DragonData.I.mDragonInfo.GetSoldierLimit(),
        TableSet.Current.CastleStrength(LSkill.I.GetMainCityLevel()),
        kind => LEvolution.I.GetEvolutionData(kind).CurPower,
        TableSet.Zeal(BonusesOf(heroes).Append(CampTiesMgr.I.Bonus).Concat(ShopSkinMgr.I.Bonuses)));

    public static LineupWorth WorthOf(Lineup? info) => WorthOf(HeroesOf(info));

    /// <summary>Its heroes could lead more soldiers.</summary>
    public static bool HasRoom(Lineup info) =>
        WorthOf(info).Room.Any(kind => !info.soldiers.TryGetValue(kind.Key, out long count) || count < kind.Value);

    /// <summary>What the skills and the worn pieces of heroes add to the properties of their line-up.</summary>
    public static IEnumerable<KeyValuePair<int, double>> BonusesOf(IEnumerable<HeroData> heroes) => heroes.SelectMany(hero =>
        hero.HeroCfg is { } row ? TableSet.Current.LineupBonuses(row, hero.Level, hero.Equips) : []);

    public static Leader Leader(HeroData hero) => new(hero.HeroCfg?.SoldiersType ?? 0, hero.SoldierLimit, hero.Power);

    public static double GetSingleSoldierPower(EvolutionData soldierData, Lineup? info)
    {
        double power = WorthOf(info).OfSoldier(soldierData.SoldierType) * FitShare(info);
        if (mIsShowLog)
            D.Log($"A soldier of kind {soldierData.SoldierType} in line-up {info?.id} is worth {power}, evolution {soldierData.CurPower}.");
        return power;
    }

    public static double GetSingleSoldierPower(EvolutionData soldierData, int teamIndex) =>
        LineUpGameData.I.GetLineUpDataByIndex(teamIndex) is { } info ? GetSingleSoldierPower(soldierData, info) : 0;

    /// <summary>What a hero brings without soldiers.</summary>
    public static long calcHeroFC(HeroData hero, Lineup? info) => (long)(WorthOf(info).OfHero(Leader(hero)) * FitShare(info));

    /// <summary>What those soldiers bring for whom the heroes have no room without the dragon.</summary>
    public static long calcDragonFC(Lineup info)
    {
        var worth = WorthOf(info);
        return (long)(info.soldiers.Sum(kind => Math.Max(0, kind.Value - worth.OwnRoom(kind.Key)) * worth.OfSoldier(kind.Key))
            * FitShare(info));
    }

    public static long calcTeamFC(Lineup info) => calcTeamFC(info, info.soldiers);

    /// <summary>The same with other soldiers, to see it before it is so.</summary>
    public static long calcTeamFC(Lineup info, IReadOnlyDictionary<int, long> soldiers) =>
        (long)(WorthOf(info).With(soldiers) * FitShare(info));

    /// <summary>How much of it isn't wounded.</summary>
    public static double FitShare(Lineup? info) => info is { combatPowerMax: > 0 } ? info.combatPower / (double)info.combatPowerMax : 1;
}
