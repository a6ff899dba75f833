namespace Cfg.H;

// Hero draws in the tavern, and the lucky chest
public sealed partial class TableSet
{
    /// <summary>Rows of <see cref="CR8Config"/>.</summary>
    const int NormalOddsRow = 1101, AdvancedOddsRow = 1102, GuaranteeRow = 1103, LuckRow = 1104;

    /// <inheritdoc cref="NormalOddsRow"/>
    const int LuckyChestPriceRow = 548, LuckyChestVipRow = 549;

    /// <summary>Heroes that the player will get within this many stages aren't drawn, unless no others have the same stars.</summary>
    const int StagesBeforeJoining = 15;

    /// <summary>Price of a hero from the lucky chest, in luck.</summary>
    public int LuckyChestPrice => (int)Get<CR8Config>(LuckyChestPriceRow).Val;

    /// <summary>VIP level that unlocks the lucky chest.</summary>
    public double LuckyChestVip => Get<CR8Config>(LuckyChestVipRow).Val;

    /// <summary>Luck gained with each hero draw.</summary>
    public int LuckOfHeroDraw => (int)Get<CR8Config>(LuckRow).Val;

    /// <summary>Star rating of the heroes that the advanced pool guarantees.</summary>
    public int BestDrawnStars => Get<CR8Config>(GuaranteeRow).Array[0];

    /// <summary>Maximum number of draws from the advanced pool until one of these heroes is drawn.</summary>
    public int DrawsToBestHero => Get<CR8Config>(GuaranteeRow).Array[1];

    /// <summary>Returns the odds of each star rating, in hundredths of a percent.</summary>
    public IEnumerable<(int Stars, int Odds)> HeroOdds(bool isAdvanced) =>
        Get<CR8Config>(isAdvanced ? AdvancedOddsRow : NormalOddsRow).Array.Chunk(2).Select(pair => (pair[0], pair[1]));

    /// <summary>
    /// Returns the heroes with this star rating who can be drawn. Excludes symbionts and, if there are others, heroes that
    /// upcoming stages award.
    /// </summary>
    /// <param name="stage">The next stage that the player has to win.</param>
    public IReadOnlyList<CR8Hero> DrawableHeroes(int stars, int stage)
    {
        var byStars = Index(static tables => tables.All<CR8Hero>()
            .Where(row => row.SoldiersSymbiosis != 1)
            .GroupBy(row => row.StarRating)
            .ToDictionary(same => same.Key, same => same.ToArray()));
        var all = byStars[stars];
        CR8Hero[] others = [.. all.Where(row => FindJoinStage(row, stage) == null)];
        return others is [] ? all : others;
    }

    /// <summary>Returns the next upcoming stage that awards a hero of this family; null if there is none.</summary>
    /// <param name="next">The next stage that the player has to win.</param>
    /// <param name="within">Number of stages to check.</param>
    public CLevel? FindJoinStage(CR8Hero hero, int next, int within = StagesBeforeJoining)
    {
        var upcoming = Enumerable.Range(next, within).Select(Find<CLevel>);
        return upcoming.FirstOrDefault(row => row?.Award.Exists(IsOfFamily) == true);

        bool IsOfFamily(CValTypId_isi award) =>
            award.Typ == AssetType.HeroReward && Get<CR8Hero>((int)award.Id).MutexId == hero.MutexId;
    }
}
