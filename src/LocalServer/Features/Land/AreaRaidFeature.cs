namespace LocalServer;

/// <summary>
/// Once a day at most for each player, neighbours attack an area of the player's alliance: either while the player is online and has time
/// to react, or during the following night.
/// </summary>
sealed class AreaRaidFeature(
    World world, AllianceBookFeature book, PeopleFeature people, LineupStrengthFeature lineups, StrongholdFeature strongholds,
    StrongholdFightFeature fights, AreaFeature areas, NeighbourWarFeature wars, WatchTowerFeature watch)
{
    const int Attackers = 2;

    /// <summary>
    /// Strength of the attackers, as shares of the neighbours inside and of the player's best line-up. The neighbours can defend the area
    /// of a weak player alone; a strong player has to help, or leave a line-up there overnight.
    /// </summary>
    const double GarrisonShare = .75, PlayerShare = .5;

    /// <summary>How long after the login, or after midnight UTC if the player is still online, the attackers set out by day.</summary>
    static readonly TimeSpan raidDelay = TimeSpan.FromMinutes(12);

    static readonly TimeSpan warningDuration = TimeSpan.FromMinutes(3);

    /// <summary>Share of attacks that come at night.</summary>
    const double NightRaidChance = .5;

    /// <summary>Attackers at night set out within this many hours after midnight in the player's time zone.</summary>
    const double NightHours = 5;

    public void OnLoggedIn(Player player, LoggedIn _) => ScheduleRaid(player);

    /// <summary>A game that is left running is also attacked, but not for days during which the computer was asleep.</summary>
    public void OnDayBegun(Player player, DayOfWarBegun _)
    {
        if (player.Session != null && player.EndOfDay > player.Now) ScheduleRaid(player);
    }

    void ScheduleRaid(Player player)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0 || !areas.HeldBy(own).Any()) return;

        var time = IsNightRaid(player, player.Day) ? NightAfter(player) : player.Now + raidDelay;
        player.Schedule(new AreaRaidComes(player.Day), time);
    }

    /// <summary>Sends the attackers on their way. Everyone then has a few minutes to send line-ups.</summary>
    public void OnRaidComing(Player player, AreaRaidComes raid)
    {
        bool isAway = player.Session == null || world.IsCatchingUp;
        bool waitsForPlayer = isAway && !IsNightRaid(player, raid.Day);
        bool hasCome = player.Sections.Peek<AreaRaids>().LastDay >= raid.Day;
        if (waitsForPlayer || hasCome) return;
        if (TargetOf(player) is not { } row || AttackerOf(player, row) is not { } attacker) return;

        // If an ally's attack on the same area is already on its way, both players face that attack together.
        player.AreaRaids.LastDay = raid.Day;
        if (PlayerAndAllies(player).Any(ally => NextRaidOf(ally)?.Area == row.Id)) return;

        var arrival = player.Time + warningDuration;
        player.AreaRaids.Coming = new(row.Id, attacker, arrival.ToUnixTimeMilliseconds());
        player.Schedule(new AreaRaidArrives(row.Id, attacker), arrival);
        foreach (var owner in PlayerAndAllies(player)) watch.Warn(owner.Id, LeaderOf(attacker)!.name);
    }

    public void OnRaidArriving(Player player, AreaRaidArrives raid)
    {
        player.AreaRaids.Coming = null;
        SendAttacks(PlayerAndAllies(player));
        if (!IsOurs(player, raid.Area)) return;

        var row = areas.RowOf(raid.Area);
        long id = AreaFeature.IdOf(row.Id);
        long time = world.Moment;
        if (strongholds.Inside(id).Count == 0) wars.Defend(player, row, book.AllianceIdOf(player.Id), time);

        long strength = Math.Max(1, StrengthAgainst(player, row) / Attackers);
        var attackers = wars.LordsOf(raid.AllianceId, AreaFeature.PositionOf(row), Attackers, time);
        fights.Send(player, id, [.. attackers.Select(lord => lord with { Strength = strength })], time);
    }

    /// <summary>An alliance that has lost or given up an area no longer needs a warning about attackers on their way there.</summary>
    public void OnChanged(Player witness, AreaChanged changed) =>
        SendAttacks(world.Players.Where(player => NextRaidOf(player)?.Area == changed.Area).SelectMany(PlayerAndAllies));

    /// <summary>Updates the warnings. An attack that was meant for the player who has left no longer takes place.</summary>
    public void OnLeft(Player player, LeftAlliance left)
    {
        Player[] concerned = [player, .. book.Find(left.AllianceId) is { } others ? book.PlayersIn(others) : []];
        if (concerned.Any(one => NextRaidOf(one) != null)) SendAttacks(concerned);
    }

    /// <summary>Lists one attack per area, even if several members have one coming.</summary>
    public void OnListing(Player player, ListingAttacks attacks)
    {
        var upcoming = PlayerAndAllies(player).Select(ally => (Ally: ally, Raid: NextRaidOf(ally))).OrderBy(one => one.Raid?.Time);
        foreach (var (ally, raid) in upcoming.DistinctBy(one => one.Raid?.Area))
        {
            if (raid == null || !IsOurs(player, raid.Area) || LeaderOf(raid.AllianceId) is not { } leader) continue;

            var row = areas.RowOf(raid.Area);
            attacks.Infos.Add(new()
            {
                ph = leader,
                power = StrengthAgainst(ally, row),
                endTime = raid.Time,
                coord = AreaFeature.PositionOf(row),
                attackID = AreaFeature.IdOf(raid.Area),
                targetID = AreaFeature.IdOf(raid.Area),
            });
        }
    }

    static AreaRaid? NextRaidOf(Player player) => player.Sections.Peek<AreaRaids>().Coming;

    /// <summary>Returns the player and all other players in their alliance, because the area belongs to them as well.</summary>
    IEnumerable<Player> PlayerAndAllies(Player player) => book.AllianceOf(player.Id) is { } alliance ? book.PlayersIn(alliance) : [player];

    void SendAttacks(IEnumerable<Player> players)
    {
        foreach (var player in players.Distinct().ToArray()) watch.SendAttacks(player.Id);
    }

    bool IsOurs(Player player, int area) => book.AllianceIdOf(player.Id) is not 0 and var own && areas.Peek(area).OwnerId == own;

    /// <summary>Returns the neighbour who leads an alliance's attacks; null if there are no neighbours in it any more.</summary>
    UnifyPlayerHead? LeaderOf(long allianceId)
    {
        var leader = book.NeighboursIn(book.Find(allianceId)).FirstOrDefault();
        return leader == null ? null : people.FindPerson(leader.Id)!.Info.head;
    }

    /// <summary>Whether the attack of that day comes at night. If not, it waits until the player is online.</summary>
    static bool IsNightRaid(Player player, long day) => FixedDice.Roll("raid", player.Id, day) < NightRaidChance;

    /// <summary>Returns when the attackers set out in the coming night.</summary>
    static DateTimeOffset NightAfter(Player player) =>
        DayTasks.MidnightAfter(player.Now).AddHours(NightHours * FixedDice.Roll("night", player.Id, player.Day));

    long StrengthAgainst(Player player, CUnionWarArea row)
    {
        long inside = strongholds.Peek(AreaFeature.IdOf(row.Id)).Lords.Sum(lord => lord.Strength);

        // Ignore wounds, because they heal within minutes.
        long best = player.Lineups.All.Max(troop => lineups.FullPowerOf(player, troop));
        return (long)(GarrisonShare * inside + PlayerShare * best);
    }

    /// <summary>Returns the area of the player's alliance that is attacked next; null if none can be attacked now.</summary>
    CUnionWarArea? TargetOf(Player player)
    {
        long own = book.AllianceIdOf(player.Id);
        long now = world.Moment;
        return own == 0 ? null : areas.HeldBy(own).Where(CanBeAttacked).MaxBy(row => row.Level);

        bool CanBeAttacked(CUnionWarArea row)
        {
            var area = areas.Peek(row.Id);
            return area.TakerId == 0 && area.PeaceUntil <= now;
        }
    }

    /// <summary>Returns the attacking alliance. Those without players take turns. Null if there is none.</summary>
    long? AttackerOf(Player player, CUnionWarArea row)
    {
        long[] others = [.. book.AlliancesWithoutPlayers.Select(card => card.Id)];
        return others is [] ? null : others[(player.Day + row.Id) % others.Length];
    }
}

/// <summary>Attacks on areas of the player's alliance.</summary>
sealed class AreaRaids
{
    /// <summary>The server day to which the last attack belongs. At night, it may come on the next one.</summary>
    public long LastDay { get; set; }

    /// <summary>The attack that is on its way; null if there is none.</summary>
    public AreaRaid? Coming { get; set; }
}

/// <param name="Time">Time of arrival, in milliseconds.</param>
sealed record AreaRaid(int Area, long AllianceId, long Time);

/// <summary>It is time for the attack of that day. If it doesn't come at night, it only takes place if the player is online.</summary>
sealed record AreaRaidComes(long Day) : PlayerEvent;

sealed record AreaRaidArrives(int Area, long AllianceId) : PlayerEvent;

static class AreaRaidSection
{
    extension(Player player)
    {
        public AreaRaids AreaRaids => player.Section<AreaRaids>();
    }
}
