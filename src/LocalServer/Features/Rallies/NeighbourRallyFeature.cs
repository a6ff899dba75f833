namespace LocalServer;

/// <summary>
/// Neighbours start rallies all day, and join those of players. Their own are derived from the time, so that everyone in the alliance sees
/// the same. A rally is saved from the moment when a player joins it.
/// </summary>
sealed class NeighbourRallyFeature(
    World world, TableSet tables, AllianceBookFeature book, CityFeature cities, GroundFeature ground, WildFeature wild)
{
    /// <summary>In milliseconds: time from the start of one rally to that of the next.</summary>
    public const long RallyInterval = 300_000;

    /// <summary>In milliseconds: how long a rally waits for members. The next one starts before it leaves.</summary>
    const long Wait = 330_000;

    /// <summary>In milliseconds: time between the departures of two members.</summary>
    const long MemberInterval = 40_000;

    /// <summary>In milliseconds.</summary>
    const long FightDuration = 10_000;

    /// <summary>The band of monsters that neighbours attack in rallies.</summary>
    public const int Monster = Cfg.NpcTroopClass.RuinMonster;

    /// <summary>How many neighbours join the leader.</summary>
    const int Helpers = 3;

    /// <summary>The number of a rally consists of that of its span and, in these last digits, that of its alliance.</summary>
    const int NumbersPerInterval = 10_000;

    readonly Dictionary<long, Rally?> planned = [];

    long Now => world.NowMilliseconds;

    /// <summary>Returns an alliance's current rallies that no player has joined.</summary>
    public IEnumerable<Rally> Of(long allianceId)
    {
        if (allianceId == 0) yield break;

        long now = Now;
        for (long span = now / RallyInterval - 1; span <= now / RallyInterval; span++)
        {
            if (Find(IdOf(allianceId, span)) is { } rally) yield return rally;
        }
    }

    /// <summary>Returns the rallies of the last fifty minutes that no player has joined, as they were during their fight.</summary>
    public IEnumerable<Rally> PastOf(long allianceId)
    {
        const int spans = 10;
        if (allianceId == 0) return [];

        long now = Now;
        long last = now / RallyInterval;
        var plans = Enumerable.Range(0, spans).Select(ago => PlanOf(IdOf(allianceId, last - ago))).OfType<Rally>();
        return plans.Where(plan => EndOf(plan) <= now && !HasPlayers(plan)).Select(plan => StateAt(plan.Way.End, plan));
    }

    /// <summary>Returns a rally by its id; null if it isn't running, or if a player has joined it.</summary>
    public Rally? Find(long id)
    {
        long number = MapIds.NumberIn(MapIds.Rallies, id);
        if (number is 0 or >= RallyBookFeature.FirstPlayerRallyId) return null;

        return PlanOf(id) is { } plan ? CurrentStateOf(plan) : null;
    }

    /// <summary>Returns the neighbours who will join a player's rally. They are strong enough that it should win.</summary>
    /// <param name="missing">The minimum strength of the neighbours together.</param>
    public List<RallyMember> HelpersFor(long allianceId, Coord place, long missing, long startTime, long id)
    {
        const double weakest = 1.1, strongest = 1.35;

        // If the alliance has several players, leave room for one of them.
        var alliance = book.Find(allianceId);
        bool hasFriends = alliance != null && book.PlayersIn(alliance).Skip(1).Any();
        int maxHelpers = TableSet.MaxRallyLineups - (hasFriends ? 2 : 1);

        int count = world.Random.Next(2, maxHelpers + 1);
        var busy = BusyIn(allianceId, startTime);
        Neighbour[] helpers =
        [
            .. book.NeighboursIn(alliance)
                .OrderBy(lord => busy.Contains(lord.Id))
                .ThenBy(_ => world.Random.Next())
                .Take(count),
        ];

        double share = weakest + (strongest - weakest) * world.Random.NextDouble();
        long[] strengths = SplitStrength((long)(share * Math.Max(0, missing)), helpers, id);
        return [.. helpers.Select(SetOut)];

        RallyMember SetOut(Neighbour helper, int index)
        {
            int seconds = 15 + 25 * index + world.Random.Next(10);
            return Member(helper, id, place, startTime + seconds * 1000L, strengths[index]);
        }
    }

    /// <summary>Returns everyone who is in a rally at the given time, or will be soon. They only join another if few are free.</summary>
    HashSet<long> BusyIn(long allianceId, long time)
    {
        const int spans = 4;
        var own = Enumerable.Range(-1, spans).Select(span => PlanOf(IdOf(allianceId, time / RallyInterval + span))).OfType<Rally>();
        var withPlayers = world.Alliances.Peek<Rallies>().Running.Values;
        return [.. own.Concat(withPlayers).SelectMany(rally => rally.Members).Select(member => member.PersonId)];
    }

    /// <summary>Divides a strength among neighbours, with a different share for each.</summary>
    static long[] SplitStrength(long strength, Neighbour[] lords, long rally)
    {
        const double minWeight = .6;
        double[] weights = [.. lords.Select(lord => minWeight + (1 - minWeight) * lord.Dice("rally strength", rally))];
        return [.. weights.Select(weight => (long)(strength * weight / weights.Sum()))];
    }

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var rally in Of(book.AllianceIdOf(player.Id)))
        {
            var target = rally.Monster!;
            if (wild.Find(target.Id) == null && looking.CanSee(target.Id, target.Type, Side.Stranger, target.Place))
                looking.Add(wild.Record(target));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        long number = MapIds.NumberIn(MapIds.RallyTargets, search.Id);
        if (number == 0 || search.Found != null) return;

        if (Find(MapIds.Rallies + number)?.Monster is { } target) search.Found = wild.Record(target);
    }

    static long IdOf(long allianceId, long span) =>
        MapIds.Rallies + span * NumbersPerInterval + (allianceId - NeighbourFeature.FirstAllianceId);

    Rally? PlanOf(long id)
    {
        if (planned.TryGetValue(id, out var cached)) return cached;

        const int maxCached = 200;
        if (planned.Count > maxCached) planned.Clear();
        var plan = Plan(id, MapIds.NumberIn(MapIds.Rallies, id));
        planned[id] = plan;
        return plan;
    }

    Rally? Plan(long id, long number)
    {
        long allianceId = NeighbourFeature.FirstAllianceId + number % NumbersPerInterval;
        long startTime = number / NumbersPerInterval * RallyInterval;
        if (book.Find(allianceId) is not { } alliance) return null;

        Neighbour[] lords = LordsFor(alliance, number, startTime);
        if (lords.Length <= Helpers) return null;

        var leader = lords[0];
        if (FindMonsterPosition(leader, number, startTime) is not { } place) return null;

        int level = LevelFor(alliance);
        long strength = (long)(ShareOfMonster(leader, number) * tables.MonsterPower(Monster, level));
        long[] strengths = SplitStrength(strength, lords, number);

        var meetingPoint = cities.HomeOf(leader).Moved(0, -RallyFeature.DistanceFromCity);
        var route = tables.Route(meetingPoint, place);
        long walk = 1000L * tables.MarchSeconds(route.Length, bonus: 0, isRally: true);
        long leaves = startTime + Wait;
        long arrives = leaves + walk;
        return new Rally
        {
            Id = id,
            AllianceId = allianceId,
            Begin = startTime,
            Due = leaves,
            Way = Way.Along(cities.DetourAroundCities(route), leaves, arrives),
            Monster = new(MapIds.RallyTargets + number, place, Monster, level, arrives + FightDuration),
            Members =
            [
                .. lords.Select((lord, index) => Member(lord, id, meetingPoint, startTime + index * MemberInterval, strengths[index])),
            ],
        };
    }

    /// <summary>Returns the level of monsters that suits the most advanced player in the alliance.</summary>
    int LevelFor(Alliance alliance)
    {
        var stages = book.PlayersIn(alliance).Select(player => player.Progress.Stage);
        return TableSet.RallyLevelAt(stages.DefaultIfEmpty(1).Max());
    }

    /// <summary>
    /// Returns the leader and the helpers. Since each rally starts before the last one is over, the two halves of an alliance take turns.
    /// </summary>
    Neighbour[] LordsFor(Alliance alliance, long number, long startTime)
    {
        bool isEven = startTime / RallyInterval % 2 == 0;
        return
        [
            .. book.NeighboursIn(alliance)
                .OrderBy(lord => lord.Dice("rally turn") < .5 == isEven)
                .ThenBy(lord => lord.Dice("rally", number))
                .Take(Helpers + 1),
        ];
    }

    /// <summary>Returns the strength of a rally in relation to its monster. One rally in ten is too weak.</summary>
    static double ShareOfMonster(Neighbour leader, long number)
    {
        double luck = leader.Dice("rally luck", number);
        return luck < .1 ? .75 : 1.1 + .2 * luck;
    }

    /// <summary>Returns a place for the monster, somewhere around the leader's city; null if there is no room.</summary>
    Coord? FindMonsterPosition(Neighbour leader, long number, long startTime)
    {
        double turn = Math.Tau * leader.Dice("rally to", number);
        double distance = 35 + 20 * leader.Dice("rally far", number);
        var target = cities.HomeOf(leader).Moved(distance * Math.Cos(turn), distance * Math.Sin(turn));
        return ground.FindFreeNear(target, radius: 3, found => wild.HasRoom(found, until: startTime + 2 * Wait));
    }

    /// <summary>
    /// Returns the current state of a planned rally, without members who have left the alliance since. Null if it isn't running, if a
    /// player has joined it, or if its leader has left.
    /// </summary>
    Rally? CurrentStateOf(Rally plan)
    {
        long now = Now;
        if (now < plan.Begin || now >= EndOf(plan) || HasPlayers(plan)) return null;

        var rally = StateAt(now, plan);
        rally.Members.RemoveAll(member => book.AllianceIdOf(member.PersonId) != plan.AllianceId);
        return rally.Members is [var leader, ..] && leader == plan.Members[0] ? rally : null;
    }

    static long EndOf(Rally plan) => plan.Way.End + FightDuration;

    /// <summary>Whether a player is in the rally, or was until it ended.</summary>
    bool HasPlayers(Rally plan)
    {
        var rallies = world.Alliances.Peek<Rallies>();
        return rallies.Running.ContainsKey(plan.Id) || rallies.Over.ContainsKey(plan.Id);
    }

    static Rally StateAt(long time, Rally plan)
    {
        var state = time < plan.Way.Start ? RallyStateReady
            : time < plan.Way.End ? RallyStateMarching
            : RallyStateBattling;
        return new Rally
        {
            Id = plan.Id,
            AllianceId = plan.AllianceId,
            Begin = plan.Begin,
            Monster = plan.Monster,
            Members = [.. plan.Members],
            State = state,
            Due = state switch
            {
                RallyStateReady => plan.Way.Start,
                RallyStateMarching => plan.Way.End,
                _ => EndOf(plan),
            },
            Way = state == RallyStateReady ? Way.Standing(plan.Way.From, plan.Begin) : plan.Way,
        };
    }

    RallyMember Member(Neighbour lord, long rallyId, Coord place, long start, long strength)
    {
        const long longestWalk = 60_000;
        var route = tables.Route(cities.HomeOf(lord), place);
        long walk = Math.Min(longestWalk, 1000L * tables.MarchSeconds(route.Length, bonus: 0));
        var way = Way.Along(cities.DetourAroundCities(route), start, start + walk);

        // Each rally has an id for every neighbour. Neighbours' rallies use the same ids again after a few days.
        const int idsOfRally = 1000, ralliesWithIds = 10_000_000;
        long firstId = MapIds.RallyTroops + idsOfRally * (rallyId % ralliesWithIds);
        long troopId = firstId + (lord.Id - NeighbourFeature.FirstId);
        return new(lord.Id, troopId, way, strength);
    }
}
