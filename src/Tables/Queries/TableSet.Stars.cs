namespace Cfg.H;

// How heroes rise, what that takes and what they give back, which client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>The star rating from which on a hero awakens instead of turning into the next row of its family.</summary>
    public const int TopStarRating = 10;

    public const int MaxAwakeLevel = 5;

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

    /// <summary>The highest level that an unsealed altar can have. Each hero of the top star rating lets it rise further.</summary>
    public int HighestAltarLevel(int topHeroes)
    {
        const int levelsPerTopHero = 5;
        return Math.Min(All<CR8HeroResonance>().Count, levelsPerTopHero * topHeroes);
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
