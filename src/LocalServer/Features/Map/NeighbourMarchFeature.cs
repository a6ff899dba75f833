namespace LocalServer;

/// <summary>
/// Line-ups of neighbours that march out of their cities and back. Each neighbour decides again every five minutes. The marches are
/// calculated from the clock, and only defeats are saved.
/// </summary>
sealed class NeighbourMarchFeature(
    World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, GroundFeature ground, WildFeature wild,
    DefenceFeature defence)
{
    /// <summary>In milliseconds: time between two decisions of a neighbour.</summary>
    const long Period = 5 * 60_000;

    /// <summary>
    /// In milliseconds: how long a line-up can still be found after coming home, because a player who attacked it before it turned back may
    /// still be fighting.
    /// </summary>
    const long FightGracePeriod = 15_000;

    const double OutingChance = .95;

    /// <summary>Minimum and maximum distance that they march, in units.</summary>
    const double MinDistance = 18, MaxDistance = 75;

    /// <summary>Radius of the free ground that a line-up needs, in units.</summary>
    const int Room = 5;

    readonly Dictionary<int, Outing> outings = [];

    public void OnLooking(Player player, Looking looking)
    {
        if (looking.View.Area is not { } area || looking.ShowsOnlyBuildings) return;

        // Skip neighbours who live so far away that their line-ups can't be in sight.
        const int reach = (int)MaxDistance * 1000;
        var around = new MapArea(area.Left - reach, area.Bottom - reach, area.Right + reach, area.Top + reach);
        foreach (var neighbour in neighbours.All)
        {
            var home = cities.HomeOf(neighbour);
            if (!around.Touches(home, home) || OutingOf(neighbour) is not { } outing) continue;

            var side = cities.AreAllied(player, neighbour.Id) ? Side.Ally : Side.Stranger;
            if (looking.CanSee(outing.Id, MapUnitPlayerTroop, side, home, outing.Place) && Record(outing, player) is { } record)
                looking.Add(record);
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Find(search.Id) is { } outing) search.Found = Record(outing, player);
    }

    /// <summary>Returns the neighbour's line-up with this id; null unless it is out or has just come home.</summary>
    public Outing? Find(long id)
    {
        long number = MapIds.NumberIn(MapIds.NeighboursTroops, id);
        if (number == 0 || neighbours.Find(NeighbourFeature.FirstId + number % neighbours.All.Count) is not { } neighbour)
            return null;

        return OutingOf(neighbour) is { } outing && outing.Id == id ? outing : null;
    }

    /// <summary>Removes a beaten line-up from the map. Its neighbour can send another one when the next period begins.</summary>
    public void RemoveBeaten(long id)
    {
        var beaten = world.Shared.Get<BeatenOutings>().Until;
        beaten.RemoveWhere((_, until) => until <= Now);
        beaten[id] = Now + Period;
    }

    /// <summary>In milliseconds. For an event that is caught up on, this is the time when it was due.</summary>
    long Now => world.Moment;

    /// <summary>Returns a neighbour's line-up that is out or has just come home; null if there is none.</summary>
    Outing? OutingOf(Neighbour neighbour)
    {
        long shift = (long)(Period * neighbour.Dice("march"));
        long number = (Now + shift) / Period;
        if (!outings.TryGetValue(neighbour.Number, out var outing) || outing.Number != number)
        {
            outing = Plan(neighbour, number, number * Period - shift);
            outings[neighbour.Number] = outing;
        }

        if (Now < outing.Start || Now >= outing.End + FightGracePeriod) return null;

        bool isBeaten = world.Shared.Peek<BeatenOutings>().Until.ContainsKey(outing.Id);
        return isBeaten ? null : outing;
    }

    Outing Plan(Neighbour neighbour, long number, long start)
    {
        if (neighbour.Dice("march now", number) > OutingChance) return Outing.None(neighbour, number);

        var home = cities.HomeOf(neighbour);
        double turn = Math.Tau * neighbour.Dice("march to", number);
        double distance = MinDistance + (MaxDistance - MinDistance) * neighbour.Dice("march far", number);
        var place = home.Moved(distance * Math.Cos(turn), distance * Math.Sin(turn));
        if (!ground.IsFree(place, Room) || !wild.HasRoom(place, until: start + Period)) return Outing.None(neighbour, number);

        // Skip places that need a long detour, such as around a lake.
        var route = tables.Route(home, place);
        if (route.Length > MaxDistance) return Outing.None(neighbour, number);

        // Line-ups leave early in the five minutes, and turn back towards the end.
        long walk = 1000L * tables.MarchSeconds(route.Length, bonus: 0);
        long leaves = start + (long)(Period * .1 * neighbour.Dice("march late", number));
        long returns = start + (long)(Period * (.75 + .2 * neighbour.Dice("march back", number)));
        long id = MapIds.NeighboursTroops + number * neighbours.All.Count + neighbour.Number;
        return new(neighbour, number, id, cities.DetourAroundCities(route), leaves, leaves + walk, returns, returns + walk);
    }

    /// <summary>
    /// Returns how many soldiers a neighbour's hero leads at this level, which is the stage that the neighbour has reached.
    /// </summary>
    public static int SoldiersAt(int level) => 100 * (1 + level / 4);

    /// <summary>Returns the line-up as everyone sees it; null once it is home. It doesn't turn back while it is being attacked.</summary>
    /// <param name="witness">Any player.</param>
    EntityInfo? Record(Outing outing, Player witness)
    {
        long attacker = ListingBattles.AttackerOf(outing.Id, witness);
        bool isFree = attacker == 0;
        if (isFree && Now >= outing.End) return null;

        var way = Way.Along(outing.Route, outing.Start, outing.Arrival);
        MarchOrder? order = null;
        if (isFree && outing.IsReturningAt(Now))
        {
            way = way.Reversed(outing.Return, outing.End);
            order = new(MarchActReturn, TargetId: 0, way.To);
        }
        else if (Now < outing.Arrival)
        {
            order = new(MarchActMove, TargetId: 0, way.To);
        }

        long power = (long)(DefenceFeature.LineupShare * outing.Neighbour.PowerAt(world.Now).Heroes);
        var record = Record(outing.Neighbour, outing.Id, way, order, power);
        if (!isFree) record.PlayerTroop!.battleInfo = new BattleInfo { inBattle = true, target = attacker };
        return record;
    }

    /// <param name="order">Null if it has reached the end of its route.</param>
    public EntityInfo Record(Neighbour neighbour, long id, Way way, MarchOrder? order, long power)
    {
        int level = neighbour.StageAt(world.Now);
        int soldiers = SoldiersAt(level);
        var troop = new TroopInfo
        {
            power = int.CreateSaturating(power),
            combatPower = power,
            heros = [new TroopHero { cfgID = neighbour.Head.heroID, star = tables.StarsOf(neighbour), level = level }],
            soldiers =
            [
                new TroopSoldier { cfgID = TableSet.SoldierRow(defence.KindOf(neighbour), level), curNum = soldiers, maxNum = soldiers },
            ],
            defend = order == null ? new DefendInfo() : null!,
        };
        return new()
        {
            ID = id,
            type = MapUnitPlayerTroop,
            owner = cities.OwnerOf(neighbour),
            position = new PositionInfo { position = way.To, move = order == null ? null! : MarchViewFeature.MoveOf(way, order) },
            property = new PropertyUnion { troop = troop },
        };
    }
}

/// <summary>A neighbour's march out and back. Times are in milliseconds.</summary>
/// <param name="Number">Number of the five-minute period to which it belongs.</param>
/// <param name="Route">The route from the neighbour's city.</param>
sealed record Outing(
    Neighbour Neighbour, long Number, long Id, IReadOnlyList<Coord> Route, long Start, long Arrival, long Return, long End)
{
    public Coord Place => Route[^1];

    public bool IsReturningAt(long time) => time >= Return;

    /// <summary>Returns the outing of a neighbour who stays at home.</summary>
    public static Outing None(Neighbour neighbour, long number) =>
        new(neighbour, number, Id: 0, Route: [], Start: 0, Arrival: 0, Return: 0, End: 0);
}

/// <summary>Neighbours' line-ups that were beaten, and the time until which that has to be remembered, in milliseconds.</summary>
sealed class BeatenOutings
{
    public Dictionary<long, long> Until { get; } = [];
}
