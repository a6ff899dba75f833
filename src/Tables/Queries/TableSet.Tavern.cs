namespace Cfg.H;

// What the tavern draws, and what luck buys there.
public sealed partial class TableSet
{
    /// <summary>Rows of <see cref="CR8Config"/>.</summary>
    const int NormalOddsRow = 1101, AdvancedOddsRow = 1102, GuaranteeRow = 1103, LuckRow = 1104;

    /// <inheritdoc cref="NormalOddsRow"/>
    const int LuckyChestPriceRow = 548, LuckyChestVipRow = 549;

    /// <summary>A hero who joins by himself isn't drawn this many stages before. Two or three are always left who would be new.</summary>
    const int StagesOfNews = 15;

    /// <summary>The luck that buys one hero of the lucky chest.</summary>
    public int LuckyChestPrice => (int)Get<CR8Config>(LuckyChestPriceRow).Val;

    /// <summary>The VIP level that opens the lucky chest.</summary>
    public double LuckyChestVip => Get<CR8Config>(LuckyChestVipRow).Val;

    /// <summary>The luck that each drawn hero brings.</summary>
    public int LuckOfHeroDraw => (int)Get<CR8Config>(LuckRow).Val;

    /// <summary>The stars of the heroes that the advanced pool guarantees.</summary>
    public int BestDrawnStars => Get<CR8Config>(GuaranteeRow).Array[0];

    /// <summary>How many draws from the advanced pool bring one of them at the latest.</summary>
    public int DrawsToBestHero => Get<CR8Config>(GuaranteeRow).Array[1];

    /// <summary>The odds of each star, in hundredths of a percent.</summary>
    public IEnumerable<(int Stars, int Odds)> HeroOdds(bool isAdvanced) =>
        Get<CR8Config>(isAdvanced ? AdvancedOddsRow : NormalOddsRow).Array.Chunk(2).Select(pair => (pair[0], pair[1]));

    /// <summary>
    /// All heroes with that many stars but the symbionts, found elsewhere, and those whom the road brings soon: a prize must be news.
    /// </summary>
    /// <param name="stage">The one that the player has to win next.</param>
    public IReadOnlyList<CR8Hero> HeroesToDraw(int stars, int stage)
    {
        var byStars = Index(static tables => tables.All<CR8Hero>()
            .Where(row => row.SoldiersSymbiosis != 1)
            .GroupBy(row => row.StarRating)
            .ToDictionary(same => same.Key, same => same.ToArray()));
        var all = byStars[stars];
        CR8Hero[] others = [.. all.Where(row => StageThatBrings(row, stage) == null)];
        return others is [] ? all : others;
    }

    /// <summary>The stage that soon brings this hero or another of the family; null if none does.</summary>
    /// <param name="next">The one that the player has to win next.</param>
    /// <param name="within">How many stages from there on count as soon.</param>
    public CLevel? StageThatBrings(CR8Hero hero, int next, int within = StagesOfNews)
    {
        var coming = Enumerable.Range(next, within).Select(Find<CLevel>);
        return coming.FirstOrDefault(row => row?.Award.Exists(IsOfFamily) == true);

        bool IsOfFamily(CValTypId_isi award) =>
            award.Typ == AssetType.HeroReward && Get<CR8Hero>((int)award.Id).MutexId == hero.MutexId;
    }
}
