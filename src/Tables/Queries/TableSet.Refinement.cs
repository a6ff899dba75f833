namespace Cfg.H;

// Requirements of refinement tasks. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>Types of tasks.</summary>
    public const int InviteHeroes = 2001, HandIn = 2002;

    /// <summary>Returns the one or two assets to hand in (type, id, amount). If a task lists more, only the first counts.</summary>
    public static List<CValTypId_isi> GoodsOf(CR8TechLappingTask task)
    {
        int maxCount = task.Params.Count < 9 ? 2 : 1;
        return [.. task.Params.Chunk(3).Take(maxCount).Where(part => part.Length == 3).Select(AmountOf)];

        static CValTypId_isi AmountOf(int[] part) => new()
        {
            Typ = part[0] == 1 ? AssetType.Vm : AssetType.Item,
            Id = part[1],
            Val = part[2],
        };
    }

    /// <summary>Returns the conditions for the heroes that a task requires, one for each hero.</summary>
    public static List<HeroCondition> ConditionsOf(CR8TechLappingTask task) =>
        [.. task.Params.Chunk(3).Where(part => part.Length == 3).Select(part => new HeroCondition(part[0], part[1], part[2]))];

    /// <summary>Returns all row ids that a hero has at different star ratings.</summary>
    public IEnumerable<int> FormsOf(int heroId) =>
        Find<CR8Hero>(heroId) is { } hero ? Enumerable.Range(1, TopStarRating).Select(star => HeroAtStar(hero, star)).Distinct() : [];

    public bool Meets(CR8Hero hero, HeroCondition condition) => hero.StarRating >= condition.Stars && condition.Type switch
    {
        HeroCondition.Named => FormsOf(condition.Id).Contains(hero.Id),
        HeroCondition.OfKind => condition.Id == 0 || condition.Id == hero.SoldiersType,
        _ => false,
    };
}

/// <param name="Id">Id of a hero, or a type of soldier (0 for any).</param>
public readonly record struct HeroCondition(int Type, int Id, int Stars)
{
    /// <summary>Values of <see cref="Type"/>.</summary>
    public const int Named = 1, OfKind = 2;
}
