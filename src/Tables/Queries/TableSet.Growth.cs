namespace Cfg.H;

// Prices and conditions of research and of heroes, which client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>The currency that shortens a wait, counted in minutes.</summary>
    public const int SpeedUpId = 11151005;

    /// <summary>The star rating from which on a hero awakens instead of turning into the next row of its family.</summary>
    public const int TopStarRating = 10;

    public const int MaxAwakeLevel = 5;

    const int ResearchSpeed = 51014;
    const int CastleDiscount = 11510;
    const int OtherTechDiscount = 11512;
    const int AnyTechDiscount = 11513;

    /// <summary>The diamonds that buy so much of an asset: whole packs, and at least 1. Null when it isn't sold.</summary>
    public int? QuickBuyPrice(int assetId, long amount)
    {
        var offers = Index(static tables => tables.All<CR8QuickBuy>().ToLookup(row => row.ItemId.Id));
        if (offers[assetId].LastOrDefault() is not { } pack) return null;

        float packs = MathF.Ceiling((float)amount / pack.ItemId.Val);
        return (int)Math.Max(1, MathF.Floor(packs * pack.Cost));
    }

    /// <summary>The diamonds that end a wait. Every started minute counts.</summary>
    public int? TimePrice(long milliseconds) => QuickBuyPrice(SpeedUpId, (long)MathF.Ceiling(milliseconds / 1000 / 60f));

    /// <param name="bonus">Gives the player's property of an id, in ten-thousandths.</param>
    public static long ResearchTime(long time, Func<int, double> bonus) => (long)(time / (bonus(ResearchSpeed) / 10000 + 1));

    /// <summary>The price of the step from this row's level to the next. Discounts apply to currencies only.</summary>
    /// <param name="bonus">Gives the player's property of an id, in ten-thousandths.</param>
    public static List<CValTypId_isi> ResearchCost(CR8Tech row, Func<int, double> bonus)
    {
        int ownDiscount = row.Type == TechType.Castle ? CastleDiscount : OtherTechDiscount;
        double share = 1 - (bonus(AnyTechDiscount) + bonus(ownDiscount)) / 10000;
        if (share == 1) return row.UpgradeCost; // The main screen asks each second.

        return row.UpgradeCost.ConvertAll(Reduced);

        CValTypId_isi Reduced(CValTypId_isi cost)
        {
            if (cost.Typ != AssetType.Vm) return cost;
            return new() { Typ = cost.Typ, Id = cost.Id, Val = Math.Max(0, (int)(share * cost.Val)) };
        }
    }

    /// <summary>
    /// The row id that the hero's family has at a star rating: its first one below the stars with which it begins; 0 for none.
    /// </summary>
    public int HeroAtStar(CR8Hero hero, int star) => Find<CR8HeroMap>(hero.MutexId)?.Get($"star{star}") as int? ?? 0;

    /// <summary>The highest star rating of the hero's family.</summary>
    public int MaxStar(CR8Hero hero) => Enumerable.Range(1, TopStarRating).LastOrDefault(star => HeroAtStar(hero, star) > 0, 1);

    /// <summary>What a hero of one level is given back for the levels above <paramref name="giftLevel"/>, which it has paid.</summary>
    public List<CValTypId_isi> LevelRefund(int level, int giftLevel)
    {
        var gift = Find<CR8HeroLv>(giftLevel)?.Return ?? [];
        return
        [
            .. (Find<CR8HeroLv>(level)?.Return ?? [])
                .Select(spent => new CValTypId_isi { Typ = spent.Typ, Id = spent.Id, Val = Paid(spent) })
                .Where(spent => spent.Val > 0),
        ];

        int Paid(CValTypId_isi spent)
        {
            var given = gift.Where(part => part.Typ == spent.Typ && part.Id == spent.Id);
            return spent.Val - given.Sum(part => part.Val);
        }
    }

    /// <summary>What the worn pieces add together. A piece counts for the lower suits as well.</summary>
    public IEnumerable<List<int>> SuitBonuses(IEnumerable<CR8HeroEquip> worn)
    {
        // A cell without a bonus has fewer numbers than a property and its value.
        const int filledCell = 2;
        int[] suits = [.. worn.Select(piece => piece.SuitId).OrderDescending()];

        if (suits.Length > 1 && Find<CR8HeroEquipSuit>(suits[1])?.Attribute2 is { Count: filledCell } ofTwo)
            yield return ofTwo;
        if (suits.Length > 2 && Find<CR8HeroEquipSuit>(suits[2])?.Attribute3 is { Count: filledCell } ofThree)
            yield return ofThree;
    }

    /// <summary>The heroes that the next star or awakening takes, one for each entry.</summary>
    public List<StarCost> StarCosts(CR8Hero hero, int awakeLevel)
    {
        ICfg? step = hero.StarRating >= TopStarRating
            ? Find<CR8HeroAdvEvolution>(Math.Min(awakeLevel + 1, MaxAwakeLevel))
            : Find<CR8HeroEvolution>(hero.StarRating + 1);

        List<StarCost> costs = [];
        for (int column = 1; column <= 3; column++)
        {
            if (step?.Get($"cost{column}") is System.Collections.IList { Count: 3 } cell)
                costs.Add(new StarCost(column, (StarCostKind)Convert.ToInt32(cell[0]), Convert.ToInt32(cell[1])));
        }

        return costs;
    }

    /// <summary>Whether a hero of the row <paramref name="material"/> pays that cost of <paramref name="rising"/>.</summary>
    public bool Pays(StarCost cost, CR8Hero rising, CR8Hero material, int materialAwakeLevel)
    {
        bool hasStars = material.StarRating + materialAwakeLevel == cost.Value;
        return cost.Kind switch
        {
            StarCostKind.NamedHero => material.Id == cost.Value,
            StarCostKind.AnyHero => hasStars,

            // A family that begins with more stars has its first row in the columns below, too.
            StarCostKind.SameFamily => material.Id == HeroAtStar(rising, cost.Value),
            StarCostKind.SameSoldiers => hasStars && material.SoldiersType == rising.SoldiersType,
            _ => false,
        };
    }
}

public enum StarCostKind { NamedHero = 1, AnyHero, SameFamily, SameSoldiers }

/// <param name="Column">1 to 3.</param>
/// <param name="Value">A hero's row id for <see cref="StarCostKind.NamedHero"/>, else a star level.</param>
public readonly record struct StarCost(int Column, StarCostKind Kind, int Value);
