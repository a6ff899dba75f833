using Game.Config;

namespace LocalServer;

/// <summary>Finds everyone whom a player can meet, and answers requests for their public records.</summary>
sealed class PeopleFeature(World world, TableSet tables, NeighbourFeature neighbours, AllianceBookFeature alliances)
{
    const int MaxSearchResults = 20;

    /// <summary>The standing of all players and neighbours, in no particular order.</summary>
    public IEnumerable<Standing> AllStandings
    {
        get
        {
            var now = world.Now;
            var ofPlayers = world.Players.Select(Describe)
                .Select(person => new Standing(person.Id, person.Power, person.Info.adventureLevel, person.Info.unionID));
            return ofPlayers.Concat(neighbours.All.Select(neighbour =>
                new Standing(neighbour.Id, neighbour.PowerAt(now).Total, neighbour.StageAt(now), alliances.AllianceIdOf(neighbour.Id))));
        }
    }

    /// <summary>Returns a player or a neighbour; null if no such person exists.</summary>
    public Person? FindPerson(long id)
    {
        if (neighbours.Find(id) is { } neighbour) return Describe(neighbour);

        return world.TryFindPlayer(id) is { } player ? Describe(player) : null;
    }

    /// <summary>False if the id was never assigned, or if the character no longer exists.</summary>
    public bool Exists(long id) => neighbours.Has(id) || world.TryFindPlayer(id) != null;

    /// <inheritdoc cref="FindPerson(long)"/>
    public Person? FindPerson(string name) => Named(other => PersonName.AreSame(name, other)).FirstOrDefault();

    /// <summary>Checks whether a name can be used by a new player, or by the one with the given id.</summary>
    public ErrCode CheckName(string name, long exceptId = 0)
    {
        if (name == "") return ErrCodeNilPlayerName;
        if (PersonName.Check(name).Fails(out var err)) return err;
        if (Named(other => PersonName.AreSame(name, other)).Any(person => person.Id != exceptId)) return ErrCodePlayerNameAlreadyExist;
        return ErrCodeSuccess;
    }

    public UnifyPlayerInfoAck Show(Player player, UnifyPlayerInfoReq request) => new() { info = FindPerson(request.targetID)?.Info };

    /// <summary>Sends the new record to everyone who is online, because clients keep records for a while.</summary>
    public void OnLooksChanged(Player player, LooksChanged _)
    {
        var notice = new UnifyPlayerInfosAck { infos = [Describe(player).Info] };
        foreach (var other in world.OnlinePlayers) other.Send(notice);
    }

    /// <summary>Returns several people at once. Those who don't exist are left out.</summary>
    public UnifyPlayerInfosAck Show(Player player, UnifyPlayerInfosReq request) => new()
    {
        infos = [.. request.targetIDs.Distinct().Select(FindPerson).OfType<Person>().Select(person => person.Info)],
        clientSeqID = request.clientSeqID,
    };

    public GetPlayerHeadInfoAck ShowHeads(Player player, GetPlayerHeadInfoReq request) => new()
    {
        heads = request.targetID.Distinct().Select(FindPerson).OfType<Person>().ToDictionary(person => person.Id, HeadOf),
    };

    public PlayerQueryAck Search(Player player, PlayerQueryReq request) => FindPerson(request.targetId) is { } person
        ? new() { summary = person.Summary }
        : new() { err = ErrCodePlayerNotFound };

    public QueryPlayerAck Search(Player player, QueryPlayerReq request) =>
        new() { queryName = request.name, result = FindPerson(request.name)?.Info };

    /// <summary>
    /// Not requested by the client. Finds people whose name contains this text, up to a limit. An exact match comes first.
    /// </summary>
    public QueryPlayerByNameAck Search(Player player, QueryPlayerByNameReq request)
    {
        string part = request.name.Trim();
        if (part == "") return new();

        var found = Named(name => name.Contains(part, StringComparison.OrdinalIgnoreCase))
            .OrderByDescending(person => PersonName.AreSame(person.Name, part));
        return new() { result = [.. found.Take(MaxSearchResults).Select(person => person.Info)] };
    }

    IEnumerable<Person> Named(Func<string, bool> matches)
    {
        var players = world.Players.Where(player => matches(player.Head.name)).Select(Describe);
        return players.Concat(neighbours.All.Where(neighbour => matches(neighbour.Name)).Select(Describe));
    }

    static Person Describe(Player player)
    {
        var info = player.Describe().unifyInfo;

        // Leave out the total, because clients add up the kinds when they show other players.
        info.powers.RemoveAll(power => power.cfgID == PowerConst.TOTAL_POWER);
        info.maxPowers.RemoveAll(power => power.cfgID == PowerConst.TOTAL_POWER);
        info.payTotal = 0;
        return new Person(info) { Player = player };
    }

    Person Describe(Neighbour neighbour)
    {
        // Use the time of the event, so that reports that are caught up on show the neighbour as they were then.
        var now = world.Time;
        int stage = neighbour.StageAt(now);
        var alliance = alliances.CardOf(alliances.AllianceIdOf(neighbour.Id));
        var info = new UnifyPlayerInfo
        {
            ID = neighbour.Id,
            head = neighbour.Head,
            level = 1,
            cityLevel = neighbour.CastleAt(now),
            adventureLevel = stage,
            powers = PowersOf(neighbour.PowerAt(now)),
            nationalFlag = neighbour.Head.nationalFlag,
            unionID = alliance?.Id ?? 0,
            unionNickName = alliance?.Tag ?? "",
            unionName = alliance?.Name ?? "",
            unionFlag = alliance?.Flag ?? 0,
            winNum = (long)(stage * (1 + neighbour.Dice("victories"))),
            killNum = (long)(tables.EnemiesBefore(stage) * (1 + neighbour.Dice("victories"))),
            loseNum = (long)(stage * neighbour.Dice("losses") / 4),
            scoutNum = (long)(stage * neighbour.Dice("scouts")),
            chatAccount = ChatAddress.OfPlayer(neighbour.Id),
            kingWarOfficial = world.Alliances.Peek<ThroneBook>().PostOf(neighbour.Id),
        };
        var city = world.Shared.Peek<NeighboursCities>().States.GetValueOrDefault(neighbour.Id) ?? new CityState();
        city.Describe(info, now.ToUnixTimeMilliseconds());
        return new Person(info) { Neighbour = neighbour };
    }

    static List<Power> PowersOf(NeighbourPower power) =>
    [
        new() { cfgID = PowerConst.SOLDIER_POWER, val = power.Soldiers },
        new() { cfgID = PowerConst.SCIENCE_POWER, val = power.Research },
        new() { cfgID = PowerConst.HERO_POWER, val = power.Heroes },
    ];

    static PlayerHeadInfo HeadOf(Person person) => new()
    {
        ID = person.Id,
        head = person.Info.head,
        unionID = person.Info.unionID,
        unionNickName = person.Info.unionNickName,
        unionName = person.Info.unionName,
        unionFlag = person.Info.unionFlag,
    };
}

/// <param name="AllianceId">0 for none.</param>
readonly record struct Standing(long Id, long Power, int Stage, long AllianceId);
