namespace LocalServer;

/// <summary>Each kind of thing on the map has its own range of ids, far above those that the client gives away by itself.</summary>
static class MapIds
{
    const long Range = 100_000_000_000;

    public const long
        Cities = Range, Monsters = 2 * Range, Points = 3 * Range, Troops = 4 * Range, NeighboursTroops = 5 * Range, Favourites = 6 * Range,
        Avengers = 7 * Range, Rallies = 8 * Range, RallyTargets = 9 * Range, RallyTroops = 10 * Range,
        Land = 11 * Range, Garrisons = 12 * Range, Areas = 13 * Range, Throne = 20 * Range;

    /// <param name="personId">A player's or a neighbour's.</param>
    public static long CityOf(long personId) => Cities + personId;

    /// <summary>Whether it is of that kind.</summary>
    public static bool IsIn(long range, long entityId) => entityId > range && entityId < range + Range;

    /// <summary>0 for what isn't in that range.</summary>
    public static long NumberIn(long range, long entityId) => IsIn(range, entityId) ? entityId - range : 0;
}
