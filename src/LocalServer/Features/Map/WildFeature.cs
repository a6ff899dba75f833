using Game.Config;

namespace LocalServer;

/// <summary>
/// Monsters and resource points, which appear and disappear by themselves. The land is a grid of squares. Every half hour, at a time that
/// differs between squares, each square gets new ones, which can be recalculated at any time. So only those that players have touched are
/// saved, and monsters that were placed for a player.
/// </summary>
sealed partial class WildFeature(World world, TableSet tables, GroundFeature ground, CityFeature cities)
{
    /// <summary>In units, like all lengths here.</summary>
    const int SquareSize = 60;

    const int SquaresPerSide = (FreeGround.FieldEnd - FreeGround.FieldStart) / SquareSize;
    const int SquareCount = SquaresPerSide * SquaresPerSide;

    /// <summary>Radius of the ground that a monster or a resource point needs.</summary>
    const double Radius = 3;

    /// <summary>Minimum distance of monsters and resource points from cities and strongholds.</summary>
    const double MinTownDistance = 13;

    /// <summary>Minimum distance of monsters and resource points from each other.</summary>
    const int MinSpacing = 9;

    /// <summary>Numbers from here on belong to monsters that were placed for a player.</summary>
    const long FirstPlacedNumber = 50_000_000_000;

    /// <summary>The first band fights with archers, and the others follow in the order of the kinds.</summary>
    public IReadOnlyList<CR8NpcTroopClass> Bands { get; } =
    [
        .. tables.All<CR8NpcTroopClass>().Where(row => row.Class == (int)Cfg.NpcType.Classic && row.NPCType > 0),
    ];

    /// <summary>Places of the areas' buildings, the altars, the throne and its towers.</summary>
    readonly List<Coord> strongholds =
    [
        .. tables.All<CUnionWarArea>().Select(AreaFeature.PositionOf),
        .. LandAltarFeature.AltarsIn(tables).Select(LandAltarFeature.PositionOf),
        .. tables.All<CKingWarBuilding>().Select(ThroneLandFeature.PositionOf),
    ];

    /// <summary>Fills all squares again, because monsters and resource points only appear at a distance from cities.</summary>
    public void OnSettled(Player player, CitySettled _) => squares.Clear();

    /// <inheritdoc cref="OnSettled"/>
    public void OnMoved(Player player, CityMoved _) => squares.Clear();

    /// <summary>Keeps the target of a march from disappearing before the line-up arrives.</summary>
    public void OnMarching(Player player, MarchStarted started)
    {
        const long spare = 60_000;
        var march = started.March;
        if (Find(march.Order.TargetId, march.Way.Start) is { } thing)
            Keep(thing with { Deadline = Math.Max(thing.Deadline, march.Way.End + spare) });
    }

    /// <summary>Returns a monster or a resource point; null if it was beaten or used up, or has disappeared.</summary>
    /// <param name="time">In milliseconds; <see cref="World.Moment"/> by default.</param>
    public WildThing? Find(long id, long? time = null)
    {
        var state = State;
        if (state.Gone.ContainsKey(id)) return null;
        if (state.Kept.TryGetValue(id, out var kept)) return kept.Deadline > (time ?? Now) ? kept : null;

        long number = NumberOf(id);
        if (number is 0 or >= FirstPlacedNumber) return null;

        int square = (int)(number / SlotsPerSquare % SquareCount);
        return Array.Find(SpawnedIn(square), thing => thing.Id == id);
    }

    /// <summary>Returns the number of a monster or resource point within its range of ids; 0 for anything else.</summary>
    static long NumberOf(long id) => Math.Max(MapIds.NumberIn(MapIds.Monsters, id), MapIds.NumberIn(MapIds.Points, id));

    /// <summary>Saves what has happened to a monster or resource point, and keeps it until its deadline.</summary>
    public void Keep(WildThing thing) => world.Shared.Get<Wilds>().Kept[thing.Id] = thing;

    public void Remove(WildThing thing)
    {
        var wilds = world.Shared.Get<Wilds>();
        wilds.RemoveExpired(world.Moment);
        wilds.Kept.Remove(thing.Id);
        wilds.Gone[thing.Id] = thing.Deadline;
    }

    /// <summary>Returns everything suitable within this distance in units, nearest first.</summary>
    public IEnumerable<WildThing> FindNear(Coord place, int units, Predicate<WildThing> suits) =>
        In(MapArea.AroundCircle(place, units))
            .Where(thing => suits(thing) && thing.Place.DistanceTo(place) <= units)
            .OrderBy(thing => thing.Place.DistanceTo(place));

    /// <summary>
    /// Whether there is room for a monster or a line-up now, and next to what appears by itself until the given time.
    /// </summary>
    /// <param name="until">In milliseconds; less than half an hour from now.</param>
    public bool HasRoom(Coord place, long until)
    {
        if (!IsFreeNow(place)) return false;

        var around = SquaresIn(MapArea.AroundCircle(place, MinSpacing));
        var upcoming = around.SelectMany(square => Grow(square, GenerationAt(square, until)));
        return upcoming.All(thing => thing.Place.DistanceTo(place) > MinSpacing);
    }

    /// <summary>Places a monster at about the given distance, or further away if there is no room there.</summary>
    /// <returns>Null if there is no room.</returns>
    public WildThing? Place(Coord around, int units, int band, int level, TimeSpan stay) =>
        FindSpotNear(around, units) is { } place ? Place(place, band, level, stay) : null;

    /// <summary>Places a monster where room has already been found for it.</summary>
    public WildThing Place(Coord place, int band, int level, TimeSpan stay)
    {
        var wilds = world.Shared.Get<Wilds>();
        long leaves = world.NowMilliseconds + (long)stay.TotalMilliseconds;
        var monster = new WildThing(MapIds.Monsters + FirstPlacedNumber + ++wilds.Placed, place, band, level, leaves);
        return wilds.Kept[monster.Id] = monster;
    }

    /// <summary>
    /// Returns a place for a monster at about the given distance, or further away if there is no room there. Null if none was found.
    /// </summary>
    public Coord? FindSpotNear(Coord around, int units)
    {
        const int tries = 5;
        const double longestDetour = 1.5;
        Coord? found = null;
        for (int i = 0; i < tries; i++)
        {
            found = FindSpotTowards(Math.Tau * world.Random.NextDouble(), around, units);

            // Avoid places on the other side of a lake.
            if (found == null || tables.Route(around, found).Length <= longestDetour * around.DistanceTo(found))
                break;
        }

        return found;
    }

    Coord? FindSpotTowards(double turn, Coord around, int units)
    {
        var target = around.Moved(units * Math.Cos(turn), units * Math.Sin(turn));
        return ground.FindFreeNear(target, Radius, found =>
            found.DistanceTo(around) >= units - 1 && IsFreeNow(found));
    }

    long Now => world.Moment;

    /// <summary>For reading only: changes aren't saved.</summary>
    Wilds State => world.Shared.Peek<Wilds>();

    /// <summary>Whether the player can gather at a point. Each kind has to be unlocked, and each level takes another ten stages.</summary>
    public static bool CanUse(Player player, CR8Gather point) =>
        point.Level <= TableSet.PointLevelAt(player.Progress.Stage)
        && player.Tables.Find<CUnlockConfig>(point.UnlockTech) is { } rule && player.IsOpen(rule.Constant);

    IEnumerable<WildThing> In(MapArea area)
    {
        var state = State;
        long now = Now;
        foreach (var kept in state.Kept.Values)
        {
            if (kept.Deadline > now && area.Touches(kept.Place, kept.Place)) yield return kept;
        }

        foreach (int square in SquaresIn(area))
        {
            foreach (var thing in SpawnedIn(square))
            {
                bool isTouched = state.Gone.ContainsKey(thing.Id) || state.Kept.ContainsKey(thing.Id);
                if (!isTouched && area.Touches(thing.Place, thing.Place)) yield return thing;
            }
        }
    }

    static IEnumerable<int> SquaresIn(MapArea area)
    {
        int left = SquareAt(area.Left), right = SquareAt(area.Right);
        for (int row = SquareAt(area.Bottom); row <= SquareAt(area.Top); row++)
        {
            for (int column = left; column <= right; column++) yield return row * SquaresPerSide + column;
        }
    }

    static int SquareAt(long coordinate) =>
        (int)Math.Clamp((coordinate / 1000 - FreeGround.FieldStart) / SquareSize, 0, SquaresPerSide - 1);

    /// <summary>Fortresses and flags.</summary>
    IEnumerable<Coord> AllianceBuildings => world.Alliances.Peek<LandBook>().Buildings.Select(building => building.Place);

    /// <summary>Whether a place is far enough from towns, and from all monsters and resource points that are there now.</summary>
    bool IsFreeNow(Coord place) => IsFarFromTowns(place) && !FindNear(place, MinSpacing, _ => true).Any();

    bool IsFarFromTowns(Coord place) =>
        cities.Places.Concat(strongholds).Concat(AllianceBuildings).All(town => town.DistanceTo(place) >= MinTownDistance);

    /// <summary>Returns a monster's remaining power. Some time after the last attack, a guard has recovered completely.</summary>
    /// <param name="time">In milliseconds.</param>
    public int PowerOf(WildThing monster, long time)
    {
        int full = tables.MonsterPower(monster.Row, monster.Level);
        bool isWhole = time >= monster.HurtAt + MetaConfig.Monster_Resume_Countdown * 1000;
        return isWhole ? full : Math.Max(1, full - monster.Lost);
    }
}
