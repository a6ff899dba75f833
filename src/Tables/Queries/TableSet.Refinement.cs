namespace Cfg.H;

// What the tasks of a refinement ask for, which client and server must answer alike.
public sealed partial class TableSet
{
    public const int InviteHeroes = 2001, HandIn = 2002;

    /// <summary>One thing, or two.</summary>
    public static List<CValTypId_isi> GoodsOf(CR8TechLappingTask task) =>
    [
        .. task.Params.Chunk(3).Where((part, place) => part.Length == 3 && (place == 0 || place == 1 && task.Params.Count < 9))
            .Select(part => new CValTypId_isi { Typ = part[0] == 1 ? AssetType.Vm : AssetType.Item, Id = part[1], Val = part[2] }),
    ];

    /// <summary>Each asks for one hero.</summary>
    public static List<HeroCondition> ConditionsOf(CR8TechLappingTask task) =>
        [.. task.Params.Chunk(3).Where(part => part.Length == 3).Select(part => new HeroCondition(part[0], part[1], part[2]))];

    /// <summary>The row ids that a hero has in the course of its stars.</summary>
    public IEnumerable<int> FormsOf(int heroId) =>
        Find<CR8Hero>(heroId) is { } hero ? Enumerable.Range(1, 10).Select(star => HeroAtStar(hero, star)).Distinct() : [];

    public bool Meets(CR8Hero hero, HeroCondition condition) => hero.StarRating >= condition.Stars && condition.Type switch
    {
        HeroCondition.Named => FormsOf(condition.Id).Contains(hero.Id),
        HeroCondition.OfKind => condition.Id == 0 || condition.Id == hero.SoldiersType,
        _ => false,
    };
}

/// <param name="Id">A hero, or a kind of soldier with 0 for any.</param>
public readonly record struct HeroCondition(int Type, int Id, int Stars)
{
    public const int Named = 1, OfKind = 2;
}
