namespace Logic;

/// <summary>Calculates the power of line-ups with the same formula as the server.</summary>
public static class FormulaCalculate
{
    /// <summary>Share of the technologies' power that counts for a dragon leading its maximum number of soldiers.</summary>
    const double ScienceShare = .25;

    /// <summary>Set by the developer console. Logs how each soldier's power was calculated.</summary>
    public static bool mIsShowLog;

    static DragonDataInfo Dragon => DragonData.I.mDragonInfo;

    public static List<HeroData> HeroesOf(Lineup? info) =>
        [.. (info?.heroes ?? []).Select(member => HeroGameData.I.GetHeroById(member.heroID)).OfType<HeroData>()];

    public static LineupWorth WorthOf(IReadOnlyCollection<HeroData> heroes)
    {
        var leaders = heroes.Select(hero => new Leader(hero.HeroCfg?.SoldiersType ?? 0, hero.SoldierLimit, hero.Power));
        var ofHeroes = BonusesByProperty(heroes);
        return new([.. leaders], Dragon.GetSoldierLimit(), Dragon.GetPower(), PowerOfKind);

        double PowerOfKind(int kind) => SoldierPower(LEvolution.I.GetEvolutionData(kind), ofHeroes);
    }

    public static LineupWorth WorthOf(Lineup? info) => WorthOf(HeroesOf(info));

    /// <summary>Splits up the power of a line-up into that of its heroes, its soldiers and the dragon.</summary>
    public static ShowPower PowerBreakdownOf(Lineup lineup)
    {
        var heroes = HeroesOf(lineup);
        var worth = WorthOf(heroes);
        var sum = heroes.Aggregate(default(HeroPower), (power, hero) => power + hero.PowerAt(hero.Level));
        var (evolved, skilled) = SoldierGains(lineup, worth);

        var sources = new ShowPower
        {
            soldierEvo = sum.Evolution + evolved,
            heroBase = sum.Level,
            heroStar = sum.Stars,
            lineUpSkill = sum.Skills + skilled,
            tech = worth.Dragon,
            skin = sum.Looks,
            total = worth.PowerWith(lineup.soldiers),
        };

        // The soldiers get the remainder, so that the rows add up to the total.
        sources.soldierBase = sources.total - sources.soldierEvo - sources.heroBase - sources.heroStar - sources.lineUpSkill
            - sources.tech - sources.skin;
        return sources;
    }

    /// <summary>Whether the line-up's heroes could lead more soldiers.</summary>
    public static bool HasRoom(Lineup info) =>
        WorthOf(info).Room.Any(kind => !info.soldiers.TryGetValue(kind.Key, out long count) || count < kind.Value);

    /// <summary>Bonuses to the properties of a line-up from its heroes' skills and equipment.</summary>
    public static IEnumerable<KeyValuePair<int, double>> BonusesOf(IEnumerable<HeroData> heroes) => heroes.SelectMany(hero =>
        hero.HeroCfg is { } row ? TableSet.Current.LineupBonuses(row, hero.Level, hero.Equips) : []);

    public static double GetSingleSoldierPower(EvolutionData soldierData, Lineup? info) =>
        SoldierPower(soldierData, BonusesByProperty(HeroesOf(info)));

    public static double GetSingleSoldierPower(EvolutionData soldierData, int teamIndex) =>
        LineUpGameData.I.GetLineUpDataByIndex(teamIndex) is { } info ? GetSingleSoldierPower(soldierData, info) : 0;

    /// <summary>Share of the line-up's power that hasn't been lost to wounds, from 0 to 1.</summary>
    public static double HealthyShare(Lineup? info) => info is { combatPowerMax: > 0 } ? info.combatPower / (double)info.combatPowerMax : 1;

    // Other calculations of power, which no window shows.

    public static long calcDragonFC(long soliderNum, long soliderMax, double soliderOneFC)
    {
        if (LPlayer.I.GetPower(PowerConst.SCIENCE_POWER) is not { } science || soliderMax == 0) return 0;

        return ShareOf(Dragon.GetSoldierLimit(), soliderNum, soliderMax, soliderOneFC, science.val * ScienceShare);
    }

    public static long calcHeroFC(HeroData hero, long soliderNum, long soliderMax, double soliderOneFC) =>
        soliderMax == 0 ? 0 : ShareOf(hero.SoldierLimit, soliderNum, soliderMax, soliderOneFC, hero.Power);

    public static long calcTeamFC(Lineup info)
    {
        var leaders = HeroesOf(info).ToLookup(hero => hero.HeroCfg?.SoldiersType ?? 0, hero => hero.Power);
        long sum = 0;
        foreach (var (kind, soldiers) in info.soldiers)
        {
            if (kind <= 0 || !leaders.Contains(kind)) continue;

            double ofSoldier = GetSingleSoldierPower(LEvolution.I.GetEvolutionData(kind), info);
            sum += calcDragonFC(soldiers, leaders[kind].Sum(), ofSoldier);
        }

        return sum;
    }

    /// <summary>How much power the soldiers gain by their evolution, and by the heroes' skills and equipment.</summary>
    static (long ByEvolution, long BySkills) SoldierGains(Lineup lineup, LineupWorth worth)
    {
        double evolved = 0;
        double skilled = 0;
        foreach (var (kind, count) in lineup.soldiers)
        {
            var soldiers = LEvolution.I.GetEvolutionData(kind);
            double plain = GetSingleSoldierPower(soldiers, info: null);

            // Evolution has multiplied the power by 1 + CurPower.
            evolved += count * plain * soldiers.CurPower / (1 + soldiers.CurPower);
            skilled += count * (worth.SoldierPower(kind) - plain);
        }

        return ((long)evolved, (long)skilled);
    }

    static ILookup<int, double> BonusesByProperty(IEnumerable<HeroData> heroes) =>
        BonusesOf(heroes).ToLookup(bonus => bonus.Key, bonus => bonus.Value);

    /// <summary>
    /// The power contributed by a leader: that of their share of the soldiers, plus their own in proportion to how many soldiers they lead.
    /// </summary>
    static long ShareOf(long limit, long soldiers, long maxSoldiers, double ofSoldier, double own)
    {
        double led = (double)soldiers * limit / maxSoldiers;
        double fullness = limit == 0 ? 0 : Math.Min(led / limit, 1);
        return (long)(led * ofSoldier + fullness * own);
    }

    static double SoldierPower(EvolutionData soldiers, ILookup<int, double> ofHeroes)
    {
        double power = TableSet.Current.SoldierPower(soldiers.SoldierType, BonusOf, soldiers.CurPower, CampTiesMgr.I.Bonus);
        if (mIsShowLog)
        {
            D.Log($"{LocalizationMgr.Get(soldiers.ConfigData?.FormationSoldierName ?? "")}: the power of a soldier is {power}: "
                + $"{soldiers.BasePower} initially, {soldiers.CurPower} for evolution, {CampTiesMgr.I.Bonus} for bonds.");
        }

        return power;

        double BonusOf(int property) => PlayerPropGameData.Bonus(property) + ofHeroes[TableSet.PropertyByHero(property)].Sum();
    }
}
