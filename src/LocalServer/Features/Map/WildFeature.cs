using Game.Config;

namespace LocalServer;

/// <summary>
/// What comes and goes on the land by itself: monsters and resource points. The land is a grid of squares. Every half hour, each at a
/// minute of its own, a square brings others, which follow from its number and the time. So only what players have touched is saved.
/// </summary>
sealed class WildFeature(World world, TableSet tables, GroundFeature ground, CityFeature cities)
{
    const int SquareSize = 60, SquaresInRow = (FreeGround.Last - FreeGround.First) / SquareSize, Squares = SquaresInRow * SquaresInRow;
    const int MonstersInSquare = 2, SlotsInSquare = MonstersInSquare + 1;

    /// <summary>In units of the world.</summary>
    const double FromTown = 13, Radius = 3, Rim = 4;

    /// <inheritdoc cref="FromTown"/>
    const int FromOthers = 9;

    const int HalfHour = 30 * 60;

    /// <summary>Ids from here on belong to monsters that were placed for somebody.</summary>
    const long FirstPlaced = 50_000_000_000;

    readonly Dictionary<int, (long Generation, WildThing[] Things)> squares = [];
    readonly List<CR8NpcTroopClass> bands =
    [
        .. tables.All<CR8NpcTroopClass>().Where(row => row.Class == (int)Cfg.NpcType.Classic && row.NPCType > 0),
    ];

    /// <summary>What alliances fight over, and what they own with the land.</summary>
    readonly List<Coord> strongholds =
    [
        .. tables.All<CUnionWarArea>().Select(AreaFeature.PlaceOf),
        .. LandAltarFeature.AltarsIn(tables).Select(LandAltarFeature.PlaceOf),
        .. tables.All<CKingWarBuilding>().Select(ThroneLandFeature.PlaceOf),
    ];

    readonly int levelsOfMonsters = tables.All<CNpcTroopPower>().Select(row => row.Level).DefaultIfEmpty().Max();
    readonly ILookup<int, CR8Gather> points = tables.All<CR8Gather>().ToLookup(row => row.Level);

    public void OnLooking(Player player, Looking looking)
    {
        if (looking.View.Area is not { } area || looking.View.Level > 4) return;

        foreach (var thing in In(area))
        {
            if (thing.IsPoint && !CanUse(player, tables.Get<CR8Gather>(thing.Row))) continue;
            if (looking.Sees(thing.Id, thing.Type, Side.Stranger, thing.Place)) looking.Add(Record(thing));
        }
    }

    /// <summary>Nothing stands on a city.</summary>
    public void OnSettled(Player player, CitySettled _) => squares.Clear();

    /// <inheritdoc cref="OnSettled"/>
    public void OnMoved(Player player, CityMoved _) => squares.Clear();

    /// <summary>Nobody walks to something that leaves meanwhile.</summary>
    public void OnMarching(Player player, MarchStarted started)
    {
        const long spare = 60_000;
        var march = started.March;
        if (Find(march.Order.TargetId, march.Way.Start) is { } thing)
            Keep(thing with { Deadline = Math.Max(thing.Deadline, march.Way.End + spare) });
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Find(search.Id) is { } thing) search.Found = Record(thing);
    }

    /// <summary>Null for what has been beaten or used up, or has left.</summary>
    /// <param name="time">In milliseconds, for what happened while the server was down; else it is now.</param>
    public WildThing? Find(long id, long? time = null)
    {
        var state = State;
        if (state.Gone.ContainsKey(id)) return null;
        if (state.Kept.TryGetValue(id, out var kept)) return kept.Deadline > (time ?? Now) ? kept : null;

        long number = Math.Max(MapIds.NumberIn(MapIds.Monsters, id), MapIds.NumberIn(MapIds.Points, id));
        if (number is 0 or >= FirstPlaced) return null;

        int square = (int)(number / SlotsInSquare % Squares);
        return Array.Find(Grown(square), thing => thing.Id == id);
    }

    /// <summary>What has happened to it lasts as long as it stays. It stays longer if its deadline says so.</summary>
    public void Keep(WildThing thing) => world.Shared.Get<Wilds>().Kept[thing.Id] = thing;

    public void Remove(WildThing thing)
    {
        var wilds = world.Shared.Get<Wilds>();
        wilds.Forget(world.Moment);
        wilds.Kept.Remove(thing.Id);
        wilds.Gone[thing.Id] = thing.Deadline;
    }

    /// <summary>Up to so many of a kind and level, from near to far.</summary>
    public IEnumerable<WildThing> Near(Coord place, int units, Predicate<WildThing> suits) =>
        In(MapArea.Around(place, 2000L * units, 2000L * units))
            .Where(thing => suits(thing) && thing.Place.DistanceTo(place) <= units)
            .OrderBy(thing => thing.Place.DistanceTo(place));

    /// <summary>
    /// Whether a monster or a line-up could stand there for a while, less than half an hour, and not on something else: on what is there, or
    /// what comes.
    /// </summary>
    /// <param name="until">In milliseconds.</param>
    public bool HasRoom(Coord place, long until)
    {
        if (!IsFarFromTowns(place) || Near(place, FromOthers, _ => true).Any()) return false;

        var squares = SquaresIn(MapArea.Around(place, 2000L * FromOthers, 2000L * FromOthers));
        var coming = squares.SelectMany(square => Grow(square, GenerationAt(square, until)));
        return coming.All(thing => thing.Place.DistanceTo(place) > FromOthers);
    }

    /// <summary>Lets a monster appear, as far away as wanted or a little farther.</summary>
    /// <returns>Null where there is no room.</returns>
    public WildThing? Place(Coord around, int units, int band, int level, TimeSpan stay) =>
        RoomNear(around, units) is { } place ? Place(place, band, level, stay) : null;

    /// <summary>Lets a monster appear where there was room for it.</summary>
    public WildThing Place(Coord place, int band, int level, TimeSpan stay)
    {
        var wilds = world.Shared.Get<Wilds>();
        var monster = new WildThing(MapIds.Monsters + FirstPlaced + ++wilds.Placed, place, band, level, Now + (long)stay.TotalMilliseconds);
        return wilds.Kept[monster.Id] = monster;
    }

    /// <summary>
    /// Where a monster could stand, so far away or a little farther. Null where there is no room; another try looks elsewhere.
    /// </summary>
    public Coord? RoomNear(Coord around, int units)
    {
        const int tries = 5;
        const double longestDetour = 1.5;
        Coord? found = null;
        for (int i = 0; i < tries; i++)
        {
            found = RoomTowards(Math.Tau * world.Random.NextDouble(), around, units);

            // Better not on the other side of a lake.
            if (found == null || tables.Route(around, found).Length <= longestDetour * around.DistanceTo(found))
                break;
        }
        return found;
    }

    Coord? RoomTowards(double turn, Coord around, int units)
    {
        var wanted = around.Moved(units * Math.Cos(turn), units * Math.Sin(turn));
        return ground.FreeNear(wanted, Radius, found =>
            found.DistanceTo(around) >= units - 1 && IsFarFromTowns(found) && !Near(found, FromOthers, _ => true).Any());
    }

    /// <summary>The first one fights with bowmen, and so on in the order of the kinds.</summary>
    public IReadOnlyList<CR8NpcTroopClass> Bands => bands;

    long Now => world.NowMilliseconds;

    /// <summary>Only to look at.</summary>
    Wilds State => world.Shared.Peek<Wilds>();

    /// <summary>Each kind opens at its time, each level after ten more stages.</summary>
    public static bool CanUse(Player player, CR8Gather point) =>
        point.Level <= TableSet.PointLevelAt(player.Progress.Stage)
        && player.Tables.Find<CUnlockConfig>(point.UnlockTech) is { } rule && player.IsOpen(rule.Constant);

    IEnumerable<WildThing> In(MapArea area)
    {
        var state = State;
        long now = Now;
        foreach (var kept in state.Kept.Values)
            if (kept.Deadline > now && area.Touches(kept.Place, kept.Place)) yield return kept;

        foreach (int square in SquaresIn(area))
        {
            foreach (var thing in Grown(square))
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
            for (int column = left; column <= right; column++) yield return row * SquaresInRow + column;
    }

    static int SquareAt(long coordinate) => (int)Math.Clamp((coordinate / 1000 - FreeGround.First) / SquareSize, 0, SquaresInRow - 1);

    /// <summary>All that has come into a square by itself, also what players have taken since.</summary>
    WildThing[] Grown(int square)
    {
        long generation = GenerationAt(square, Now);
        if (!squares.TryGetValue(square, out var known) || known.Generation != generation)
            squares[square] = known = (generation, Grow(square, generation));
        return known.Things;
    }

    /// <param name="time">In milliseconds.</param>
    static long GenerationAt(int square, long time) => (time / 1000 + ShiftOf(square)) / HalfHour;

    /// <summary>In seconds.</summary>
    static long ShiftOf(int square) => (long)(HalfHour * FixedDice.Roll("square", square));

    WildThing[] Grow(int square, long generation)
    {
        long start = (generation * HalfHour - ShiftOf(square)) * 1000;
        long deadline = start + HalfHour * 1000;
        long first = (generation * Squares + square) * SlotsInSquare;
        WildThing[] staying = [.. StayingSince(start, first)];
        List<WildThing> things = [];
        for (int slot = 0; slot < SlotsInSquare; slot++)
        {
            if (FindPlace(square, generation, slot, [.. staying, .. things]) is not { } place) continue;

            long number = first + slot;
            things.Add(slot < MonstersInSquare ? Monster(number, place, deadline) : Point(number, place, deadline));
        }

        return [.. things];
    }

    /// <summary>What stands there longer than a square's own things, and so was there before them.</summary>
    /// <param name="first">The number of the square's first thing. Those that players have touched since don't count.</param>
    IEnumerable<WildThing> StayingSince(long start, long first) => State.Kept.Values.Where(kept =>
    {
        long own = Math.Max(MapIds.NumberIn(MapIds.Monsters, kept.Id), MapIds.NumberIn(MapIds.Points, kept.Id)) - first;
        return kept.Deadline > start && own is < 0 or >= SlotsInSquare;
    });

    Coord? FindPlace(int square, long generation, int slot, List<WildThing> others)
    {
        const int tries = 12;
        var corner = new Coord().Moved(
            FreeGround.First + square % SquaresInRow * SquareSize + Rim,
            FreeGround.First + square / SquaresInRow * SquareSize + Rim);
        for (int number = 0; number < tries; number++)
        {
            const double room = SquareSize - 2 * Rim;
            var place = corner.Moved(
                room * FixedDice.Roll("x", square, generation, slot, number),
                room * FixedDice.Roll("z", square, generation, slot, number));
            bool isFree = ground.IsFree(place, Radius) && IsFarFromTowns(place);
            if (isFree && others.TrueForAll(other => other.Place.DistanceTo(place) >= FromOthers))
                return place;
        }
        return null;
    }

    /// <summary>Fortresses and flags.</summary>
    IEnumerable<Coord> AlliancesBuildings => world.Alliances.Peek<LandBook>().Buildings.Select(building => building.Place);

    /// <summary>The plate under a city or a stronghold would hide what stands there.</summary>
    bool IsFarFromTowns(Coord place) =>
        cities.Places.Concat(strongholds).Concat(AlliancesBuildings).All(town => town.DistanceTo(place) >= FromTown);

    WildThing Monster(long number, Coord place, long deadline)
    {
        const double preferenceForLow = 2.8;
        var band = bands[(int)(bands.Count * FixedDice.Roll("band", number))];
        int level = 1 + (int)(levelsOfMonsters * Math.Pow(FixedDice.Roll("level", number), preferenceForLow));
        return new(MapIds.Monsters + number, place, band.Id, level, deadline);
    }

    WildThing Point(long number, Coord place, long deadline)
    {
        const int levels = 5;
        int level = 1 + (int)(levels * Math.Pow(FixedDice.Roll("level", number), 2));
        CR8Gather[] kinds = [.. points[level]];
        var row = kinds[(int)(kinds.Length * FixedDice.Roll("kind", number))];
        return new(MapIds.Points + number, place, row.Id, level, deadline);
    }

    public EntityInfo Record(WildThing thing) => new()
    {
        ID = thing.Id,
        type = thing.Type,
        position = new PositionInfo { position = thing.Place },
        owner = thing is { IsPoint: true, Visitor: { } visitor } && world.TryFindPlayer(visitor.PlayerId) is { } gatherer
            ? cities.OwnerOf(gatherer)
            : new OwnerInfo
            {
                type = OwnerTypeNpcOwner,
                icon = new Icon { iconType = MailIconType.MailIconNpcTroop, cfgID = thing.Row },
            },
        property = thing.IsPoint
            ? new PropertyUnion { npcGather = PointRecord(thing) }
            : new PropertyUnion { npcTroop = MonsterRecord(thing) },
    };

    /// <summary>What is left of its power. A guard has it back some time after the last attack.</summary>
    /// <param name="time">In milliseconds.</param>
    public int PowerOf(WildThing monster, long time)
    {
        int full = tables.MonsterPower(monster.Row, monster.Level);
        bool isWhole = time >= monster.HurtAt + MetaConfig.Monster_Resume_Countdown * 1000;
        return isWhole ? full : Math.Max(1, full - monster.Lost);
    }

    public NpcTroopInfo MonsterRecord(WildThing monster)
    {
        var band = tables.Get<CR8NpcTroopClass>(monster.Row);
        int power = PowerOf(monster, Now);
        int soldiers = 100 + 10 * monster.Level;
        return new()
        {
            npcTroopID = monster.Row,
            level = monster.Level,
            power = power,
            combatPower = power,
            deadline = monster.Deadline,
            recoverStamp = monster.Lost > 0 ? monster.HurtAt / 1000 : 0,
            battleInfo = new BattleInfo { inBattle = monster.Visitor != null, target = monster.Visitor?.MarchId ?? 0 },
            soldiers =
            [
                new TroopSoldier { cfgID = TableSet.SoldierRow(band.NPCType, monster.Level), curNum = soldiers, maxNum = soldiers },
            ],
            heros = [.. band.LeaderComposition.Select(leader => new TroopHero { cfgID = leader.Id, star = 1, level = monster.Level })],
        };
    }

    NpcGatherInfo PointRecord(WildThing point)
    {
        Amount held = tables.Get<CR8Gather>(point.Row).Resource[0];
        return new()
        {
            npcGatherID = point.Row,
            deadline = point.Deadline,
            troopID = point.Visitor?.MarchId ?? 0,
            remains = [held with { Val = held.Val - point.Taken }],
        };
    }
}

/// <summary>A monster or a resource point.</summary>
/// <param name="Row">Of <see cref="CR8NpcTroopClass"/> or <see cref="CR8Gather"/>.</param>
/// <param name="Deadline">When it leaves, in milliseconds.</param>
sealed record WildThing(long Id, Coord Place, int Row, int Level, long Deadline)
{
    /// <summary>Who fights with it or gathers there.</summary>
    public WildVisitor? Visitor { get; init; }

    /// <summary>How much was gathered at a resource point.</summary>
    public long Taken { get; init; }

    /// <summary>What attacks have taken from a guard's power, and when the last one did, in milliseconds.</summary>
    public int Lost { get; init; }

    /// <inheritdoc cref="Lost"/>
    public long HurtAt { get; init; }

    /// <summary>A line-up is busy with it until that time, in milliseconds. So long it stays, and a little longer.</summary>
    public WildThing Visited(Player player, March march, long until) =>
        this with { Visitor = new(player.Id, march.Id), Deadline = Math.Max(Deadline, until + 1000) };

    public bool IsPoint => MapIds.IsIn(MapIds.Points, Id);
    public MapUnitType Type => IsPoint ? MapUnitNpcGatherable : MapUnitNpcTroop;
}

sealed record WildVisitor(long PlayerId, long MarchId);

/// <summary>What players have done to the wild things; all else about these follows from the time.</summary>
sealed class Wilds
{
    /// <summary>Those that stay longer than by themselves, and those that were placed for somebody.</summary>
    public Dictionary<long, WildThing> Kept { get; } = [];

    /// <summary>When each that was beaten or used up would have left, in milliseconds.</summary>
    public Dictionary<long, long> Gone { get; } = [];

    /// <summary>How many there have been.</summary>
    public long Placed { get; set; }

    /// <summary>What left long ago needs no entry.</summary>
    /// <param name="moment">In milliseconds. While a server that was down catches up, that is long ago, too.</param>
    public void Forget(long moment)
    {
        long past = moment - (long)TimeSpan.FromDays(1).TotalMilliseconds;
        foreach (var (id, _) in Gone.Where(entry => entry.Value <= past).ToArray()) Gone.Remove(id);
        foreach (var (id, _) in Kept.Where(entry => entry.Value.Deadline <= past).ToArray()) Kept.Remove(id);
    }
}
