namespace Cfg.H;

// Star upgrades of heroes, with their costs and refunds. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>The highest star rating. From here on, heroes awaken instead of changing to the next row of their family.</summary>
    public const int TopStarRating = 10;

    public const int MaxAwakeLevel = 5;

    /// <summary>
    /// Returns the row id of the hero's family at a star rating; below the initial rating, its first row. 0 if there is none.
    /// </summary>
    public int HeroAtStar(CR8Hero hero, int star) => Find<CR8HeroMap>(hero.MutexId)?.Get($"star{star}") as int? ?? 0;

    /// <summary>Returns the highest star rating of the hero's family.</summary>
    public int MaxStar(CR8Hero hero) => Enumerable.Range(1, TopStarRating).LastOrDefault(star => HeroAtStar(hero, star) > 0, 1);

    /// <summary>Returns the refund for a hero's levels above <paramref name="giftLevel"/>.</summary>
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

    /// <summary>Returns the highest possible level of an unsealed altar.</summary>
    /// <param name="topHeroes">Number of the player's heroes with the top star rating.</param>
    public int MaxAltarLevel(int topHeroes)
    {
        const int levelsPerTopHero = 5;
        return Math.Min(All<CR8HeroResonance>().Count, levelsPerTopHero * topHeroes);
    }

    /// <summary>Returns the heroes required for the next star or awakening, with one entry for each.</summary>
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

    /// <summary>Whether a hero of the row <paramref name="material"/> can pay this cost for <paramref name="rising"/>.</summary>
    public bool CanPay(StarCost cost, CR8Hero rising, CR8Hero material, int materialAwakeLevel)
    {
        bool hasStars = material.StarRating + materialAwakeLevel == cost.Value;
        return cost.Kind switch
        {
            StarCostKind.NamedHero => material.Id == cost.Value,
            StarCostKind.AnyHero => hasStars,

            // If a family starts with more stars, the lower columns contain its first row.
            StarCostKind.SameFamily => material.Id == HeroAtStar(rising, cost.Value),
            StarCostKind.SameSoldiers => hasStars && material.SoldiersType == rising.SoldiersType,
            _ => false,
        };
    }
}

public enum StarCostKind { NamedHero = 1, AnyHero, SameFamily, SameSoldiers }

/// <param name="Column">From 1 to 3.</param>
/// <param name="Value">Row id of a hero for <see cref="StarCostKind.NamedHero"/>, otherwise a star rating.</param>
public readonly record struct StarCost(int Column, StarCostKind Kind, int Value);
