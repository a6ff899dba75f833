namespace LocalServer;

/// <summary>Ranges of ids for the entities on the map. Altars aren't included: they have the ids of their rows.</summary>
static class MapIds
{
    const long Range = 100_000_000_000;

    public const long Cities = Range;
    public const long Monsters = 2 * Range;
    public const long Points = 3 * Range;
    public const long Troops = 4 * Range;
    public const long NeighboursTroops = 5 * Range;
    public const long Favourites = 6 * Range;
    public const long Avengers = 7 * Range;
    public const long Rallies = 8 * Range;
    public const long RallyTargets = 9 * Range;
    public const long RallyTroops = 10 * Range;
    public const long Land = 11 * Range;
    public const long Garrisons = 12 * Range;
    public const long Areas = 13 * Range;
    public const long Throne = 20 * Range;

    /// <param name="personId">A player or a neighbour.</param>
    public static long CityOf(long personId) => Cities + personId;

    /// <summary>Whether the entity is of this kind.</summary>
    public static bool IsIn(long range, long entityId) => entityId > range && entityId < range + Range;

    /// <summary>Returns the number of an entity within a range; 0 if it isn't in that range.</summary>
    public static long NumberIn(long range, long entityId) => IsIn(range, entityId) ? entityId - range : 0;
}
