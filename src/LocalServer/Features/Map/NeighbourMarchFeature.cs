namespace LocalServer;

/// <summary>
/// Neighbours send line-ups out of their cities, too. Each decides anew every five minutes; the place and the times follow from his number
/// and the clock, so nothing is saved and all see the same.
/// </summary>
sealed class NeighbourMarchFeature(
    World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, GroundFeature ground, WildFeature wild,
    DefenceFeature defence)
{
    /// <summary>The time from one decision of a neighbour to the next, in milliseconds.</summary>
    const long Period = 5 * 60_000;

    /// <summary>
    /// How long one that has come home can still be found, in milliseconds: whoever attacked it before it turned back is still fighting.
    /// </summary>
    const long TimeForFight = 15_000;

    const double ShareWhoGo = .95;

    /// <summary>How far they go, in units.</summary>
    const double Nearest = 18, Farthest = 75;

    /// <summary>The radius of the ground that a line-up needs, in units.</summary>
    const int Room = 5;

    readonly Dictionary<int, Outing> outings = [];

    public void OnLooking(Player player, Looking looking)
    {
        if (looking.View.Area is not { } area || looking.ShowsOnlyBuildings) return;

        // Whoever lives farther away than his line-ups go can't be in sight.
        const int reach = (int)Farthest * 1000;
        var around = new MapArea(area.Left - reach, area.Bottom - reach, area.Right + reach, area.Top + reach);
        foreach (var neighbour in neighbours.All)
        {
            var home = cities.HomeOf(neighbour);
            if (!around.Touches(home, home) || OutingOf(neighbour) is not { } outing) continue;

            var side = cities.AreAllied(player, neighbour.Id) ? Side.Ally : Side.Stranger;
            if (looking.Sees(outing.Id, MapUnitPlayerTroop, side, home, outing.Place) && Record(outing, player) is { } record)
                looking.Add(record);
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Find(search.Id) is { } outing) search.Found = Record(outing, player);
    }

    /// <summary>Finds a neighbour's line-up; null when it is none, or has been at home for a while.</summary>
    public Outing? Find(long id)
    {
        long number = MapIds.NumberIn(MapIds.NeighboursTroops, id);
        if (number == 0 || neighbours.Find(NeighbourFeature.FirstId + number % neighbours.All.Count) is not { } neighbour)
            return null;

        return OutingOf(neighbour) is { } outing && outing.Id == id ? outing : null;
    }

    /// <summary>Takes a beaten line-up off the map. Its neighbour may send another with the next five minutes.</summary>
    public void Beat(long id)
    {
        var beaten = world.Shared.Get<BeatenOutings>().Until;
        beaten.RemoveWhere((_, until) => until <= Now);
        beaten[id] = Now + Period;
    }

    /// <summary>In milliseconds. Line-ups that set out before the server was down find them as they were.</summary>
    long Now => world.Moment;

    /// <summary>A neighbour's line-up that is out, or has just come home; null while he has none.</summary>
    Outing? OutingOf(Neighbour neighbour)
    {
        long shift = (long)(Period * neighbour.Dice("march"));
        long number = (Now + shift) / Period;
        if (!outings.TryGetValue(neighbour.Number, out var outing) || outing.Number != number)
        {
            outing = Plan(neighbour, number, number * Period - shift);
            outings[neighbour.Number] = outing;
        }

        if (Now < outing.Start || Now >= outing.End + TimeForFight) return null;

        bool isBeaten = world.Shared.Peek<BeatenOutings>().Until.ContainsKey(outing.Id);
        return isBeaten ? null : outing;
    }

    Outing Plan(Neighbour neighbour, long number, long start)
    {
        if (neighbour.Dice("march now", number) > ShareWhoGo) return Outing.None(neighbour, number);

        var home = cities.HomeOf(neighbour);
        double turn = Math.Tau * neighbour.Dice("march to", number);
        double distance = Nearest + (Farthest - Nearest) * neighbour.Dice("march far", number);
        var place = home.Moved(distance * Math.Cos(turn), distance * Math.Sin(turn));
        if (!ground.IsFree(place, Room) || !wild.HasRoom(place, until: start + Period)) return Outing.None(neighbour, number);

        // Nobody goes round a lake for it.
        var route = tables.Route(home, place);
        if (route.Length > Farthest) return Outing.None(neighbour, number);

        // Line-ups leave early in the five minutes, and turn back when most of them are over.
        long walk = 1000L * tables.MarchSeconds(route.Length, bonus: 0);
        long leaves = start + (long)(Period * .1 * neighbour.Dice("march late", number));
        long returns = start + (long)(Period * (.75 + .2 * neighbour.Dice("march back", number)));
        long id = MapIds.NeighboursTroops + number * neighbours.All.Count + neighbour.Number;
        return new(neighbour, number, id, cities.Around(route), leaves, leaves + walk, returns, returns + walk);
    }

    /// <summary>How many a neighbour's hero of that level leads. His level is the stage that his lord has reached.</summary>
    public static int SoldiersAt(int level) => 100 * (1 + level / 4);

    /// <summary>The line-up as all see it; null once it is home. While somebody attacks it, it doesn't turn back.</summary>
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
            way = way.Back(outing.Return, outing.End);
            order = new(MarchActReturn, TargetId: 0, way.To);
        }
        else if (Now < outing.Arrival)
        {
            order = new(MarchActMove, TargetId: 0, way.To);
        }

        long power = (long)(DefenceFeature.ShareOfLineup * outing.Neighbour.PowerAt(world.Now).Heroes);
        var record = Record(outing.Neighbour, outing.Id, way, order, power);
        if (!isFree) record.PlayerTroop!.battleInfo = new BattleInfo { inBattle = true, target = attacker };
        return record;
    }

    /// <param name="order">Null when it stands at the end of its way.</param>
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

/// <summary>A neighbour's way out and back. Times are milliseconds.</summary>
/// <param name="Number">Counts the five minutes to which it belongs.</param>
/// <param name="Route">The way from his city.</param>
sealed record Outing(
    Neighbour Neighbour, long Number, long Id, IReadOnlyList<Coord> Route, long Start, long Arrival, long Return, long End)
{
    public Coord Place => Route[^1];

    public bool IsReturningAt(long time) => time >= Return;

    /// <summary>The outing of a neighbour who stays at home.</summary>
    public static Outing None(Neighbour neighbour, long number) =>
        new(neighbour, number, Id: 0, Route: [], Start: 0, Arrival: 0, Return: 0, End: 0);
}

/// <summary>Line-ups of neighbours that players have beaten, and until when that matters, in milliseconds.</summary>
sealed class BeatenOutings
{
    public Dictionary<long, long> Until { get; } = [];
}
