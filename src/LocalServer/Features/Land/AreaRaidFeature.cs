namespace LocalServer;

/// <summary>
/// Once a day neighbours attack an area of the player's alliance: before his eyes, with time to come, or in the night that follows.
/// </summary>
sealed class AreaRaidFeature(
    World world, AllianceBookFeature book, PeopleFeature people, LineupStrengthFeature lineups, StrongholdFeature strongholds,
    StrongholdFightFeature fights, AreaFeature areas, NeighbourWarFeature wars, WatchTowerFeature watch)
{
    const int Attackers = 2;

    /// <summary>
    /// The attackers are as strong as these shares of the neighbours inside and of the player's best line-up. Neighbours alone can defend
    /// the area of a weak player; a strong one has to come, or leave a line-up there for the night.
    /// </summary>
    const double ShareOfGarrison = .75, ShareOfPlayer = .5;

    /// <summary>How long the player has been in the game when the attackers set out.</summary>
    static readonly TimeSpan beforeRaid = TimeSpan.FromMinutes(12);

    static readonly TimeSpan warning = TimeSpan.FromMinutes(3);

    /// <summary>The share of attacks that come by night.</summary>
    const double ShareOfNights = .5;

    /// <summary>Attacks by night come within this many hours after the player's midnight.</summary>
    const double HoursOfNight = 5;

    public void OnLoggedIn(Player player, LoggedIn _) => Await(player);

    /// <summary>A game that is left open is attacked as well, but not for days that the machine sleeps through.</summary>
    public void OnDayBegun(Player player, DayOfWarBegun _)
    {
        if (player.Session != null && player.EndOfDay > player.Now) Await(player);
    }

    void Await(Player player)
    {
        long own = book.IdOf(player.Id);
        if (own == 0 || !areas.HeldBy(own).Any()) return;

        var time = ComesByNight(player, player.Day) ? NightAfter(player) : player.Now + beforeRaid;
        player.Schedule(new AreaRaidComes(player.Day), time);
    }

    /// <summary>Sends the attackers on their way. Everybody has some minutes to send line-ups.</summary>
    public void OnRaidComing(Player player, AreaRaidComes raid)
    {
        bool isAway = player.Session == null || world.IsCatchingUp;
        bool waitsForPlayer = isAway && !ComesByNight(player, raid.Day);
        bool hasCome = player.Sections.Peek<AreaRaids>().LastDay >= raid.Day;
        if (waitsForPlayer || hasCome) return;
        if (TargetOf(player) is not { } row || AttackerOf(player, row) is not { } attacker) return;

        // Friends who have all played past midnight meet one attack together.
        player.AreaRaids.LastDay = raid.Day;
        if (PlayersWith(player).Any(ally => ComingTo(ally)?.Area == row.Id)) return;

        var arrival = player.Time + warning;
        player.AreaRaids.Coming = new(row.Id, attacker, arrival.ToUnixTimeMilliseconds());
        player.Schedule(new AreaRaidArrives(row.Id, attacker), arrival);
        foreach (var owner in PlayersWith(player)) watch.Warn(owner.Id, LeaderOf(attacker)!.name);
    }

    public void OnRaidArriving(Player player, AreaRaidArrives raid)
    {
        player.AreaRaids.Coming = null;
        TellOfAttacks(PlayersWith(player));
        if (!IsOurs(player, raid.Area)) return;

        var row = areas.RowOf(raid.Area);
        long id = AreaFeature.IdOf(row.Id);
        long time = world.Moment;
        if (strongholds.Inside(id).Count == 0) wars.Defend(player, row, book.IdOf(player.Id), time);

        long strength = Math.Max(1, StrengthAgainst(player, row) / Attackers);
        var attackers = wars.LordsOf(raid.AllianceId, AreaFeature.PlaceOf(row), Attackers, time);
        fights.Send(player, id, [.. attackers.Select(lord => lord with { Strength = strength })], time);
    }

    /// <summary>Whoever has lost or given up an area needs no warning of those who are on their way there.</summary>
    public void OnChanged(Player witness, AreaChanged changed) =>
        TellOfAttacks(world.Players.Where(player => ComingTo(player)?.Area == changed.Area).SelectMany(PlayersWith));

    /// <summary>Without the player, whom they were to meet, they don't come to his former alliance either.</summary>
    public void OnLeft(Player player, LeftAlliance left)
    {
        Player[] concerned = [player, .. book.Find(left.AllianceId) is { } others ? book.PlayersIn(others) : []];
        if (concerned.Any(one => ComingTo(one) != null)) TellOfAttacks(concerned);
    }

    /// <summary>Lists one attack on each area, however many members' days bring one.</summary>
    public void OnListing(Player player, ListingAttacks attacks)
    {
        var coming = PlayersWith(player).Select(ally => (Ally: ally, Raid: ComingTo(ally))).OrderBy(one => one.Raid?.Time);
        foreach (var (ally, raid) in coming.DistinctBy(one => one.Raid?.Area))
        {
            if (raid == null || !IsOurs(player, raid.Area) || LeaderOf(raid.AllianceId) is not { } leader) continue;

            var row = areas.RowOf(raid.Area);
            attacks.Infos.Add(new()
            {
                ph = leader,
                power = StrengthAgainst(ally, row),
                endTime = raid.Time,
                coord = AreaFeature.PlaceOf(row),
                attackID = AreaFeature.IdOf(raid.Area),
                targetID = AreaFeature.IdOf(raid.Area),
            });
        }
    }

    static AreaRaid? ComingTo(Player player) => player.Sections.Peek<AreaRaids>().Coming;

    /// <summary>The player, and all others of his alliance: the area is theirs, too.</summary>
    IEnumerable<Player> PlayersWith(Player player) => book.FindOf(player.Id) is { } alliance ? book.PlayersIn(alliance) : [player];

    void TellOfAttacks(IEnumerable<Player> players)
    {
        foreach (var player in players.Distinct().ToArray()) watch.TellOfAttacks(player.Id);
    }

    bool IsOurs(Player player, int area) => book.IdOf(player.Id) is not 0 and var own && areas.Look(area).OwnerId == own;

    /// <summary>The neighbour who leads the attacks of that alliance; null when it is gone.</summary>
    UnifyPlayerHead? LeaderOf(long allianceId)
    {
        var leader = book.NeighboursIn(book.Find(allianceId)).FirstOrDefault();
        return leader == null ? null : people.FindPerson(leader.Id)!.Info.head;
    }

    /// <summary>Whether the attack of that day is left to the night. Else it waits until the player is there.</summary>
    static bool ComesByNight(Player player, long day) => FixedDice.Roll("raid", player.Id, day) < ShareOfNights;

    /// <summary>When the attack of the coming night arrives: at one time, however often the player logs in before.</summary>
    static DateTimeOffset NightAfter(Player player) =>
        DayTasks.MidnightAfter(player.Now).AddHours(HoursOfNight * FixedDice.Roll("night", player.Id, player.Day));

    long StrengthAgainst(Player player, CUnionWarArea row)
    {
        long inside = strongholds.Look(AreaFeature.IdOf(row.Id)).Lords.Sum(lord => lord.Strength);

        // Without wounds, which heal before the attackers are there.
        long best = player.Lineups.All.Max(troop => lineups.FullPowerOf(player, troop));
        return (long)(ShareOfGarrison * inside + ShareOfPlayer * best);
    }

    /// <summary>The area of the player's alliance that is attacked next; null when none can be attacked now.</summary>
    CUnionWarArea? TargetOf(Player player)
    {
        long own = book.IdOf(player.Id);
        long now = world.Moment;
        return own == 0 ? null : areas.HeldBy(own).Where(CanBeAttacked).MaxBy(row => row.Level);

        bool CanBeAttacked(CUnionWarArea row)
        {
            var area = areas.Look(row.Id);
            return area.TakerId == 0 && area.PeaceUntil <= now;
        }
    }

    /// <summary>The alliances without players take turns. Null when there is none.</summary>
    long? AttackerOf(Player player, CUnionWarArea row)
    {
        long[] others = [.. book.OfNeighboursAlone.Select(card => card.Id)];
        return others is [] ? null : others[(player.Day + row.Id) % others.Length];
    }
}

/// <summary>When areas of the player's alliance were attacked.</summary>
sealed class AreaRaids
{
    /// <summary>The day of the last attack, as the server counts days.</summary>
    public long LastDay { get; set; }

    /// <summary>Null while nobody is on the way.</summary>
    public AreaRaid? Coming { get; set; }
}

/// <param name="Time">When they arrive, in milliseconds.</param>
sealed record AreaRaid(int Area, long AllianceId, long Time);

/// <summary>The player has been there for a while, or is asleep: it is time for the attack of that day.</summary>
sealed record AreaRaidComes(long Day) : PlayerEvent;

sealed record AreaRaidArrives(int Area, long AllianceId) : PlayerEvent;

static class AreaRaidSection
{
    extension(Player player)
    {
        public AreaRaids AreaRaids => player.Section<AreaRaids>();
    }
}
