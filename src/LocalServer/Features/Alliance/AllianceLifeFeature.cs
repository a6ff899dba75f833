namespace LocalServer;

/// <summary>
/// What goes on in an alliance by itself. It is caught up with whenever a member comes, a week at most, and goes on before the eyes of
/// those who are there. Nothing runs while nobody looks.
/// </summary>
sealed class AllianceLifeFeature(
    World world, NeighbourFeature neighbours, AllianceBookFeature book, AllianceFeature alliances, JoinFeature joining,
    MembershipFeature members, RankFeature ranks, MemberRuleFeature rules)
{
    /// <summary>A larger alliance gets new members only when it calls for them.</summary>
    const int MembersWanted = 25;

    /// <summary>In milliseconds, between two looks while a member is there.</summary>
    const long Step = 5 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds: what was to happen longer ago never does.</summary>
    const long LongestAbsence = 7 * TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds, until a lord who was turned away comes again.</summary>
    const long Sulk = 5 * TimeSpan.MillisecondsPerDay;

    /// <summary>In stages: how far chance may outweigh how well a lord fits.</summary>
    const int Luck = 8;

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        PutOutLostMembers();
        GoOn(player);
    }

    public void OnJoined(Player player, JoinedAlliance _) => GoOn(player);

    public void OnAwaiting(Player player, AllianceAwaits _) => GoOn(player);

    public void OnStirring(Player player, AllianceStirs _)
    {
        if (player.Session == null) return;

        // Should the game end without a farewell, the others still know roughly since when he is away.
        player.AllianceLife.LastSeen = player.NowMilliseconds;
        GoOn(player);
    }

    /// <summary>Who belongs nowhere, may join, hasn't asked yet, and wasn't turned away lately.</summary>
    public IEnumerable<Neighbour> FreeLordsFor(Alliance alliance) => neighbours.All
        .Where(lord => book.IdOf(lord.Id) == 0)
        .Where(lord => !alliance.Requests.ContainsKey(lord.Id))
        .Where(lord => alliance.TurnedAway.GetValueOrDefault(lord.Id) <= world.Moment - Sulk)
        .Where(lord => lord.CastleAt(world.Now) >= alliance.CastleNeeded);

    void GoOn(Player player)
    {
        if (book.IdOf(player.Id) == 0) return;

        var alliance = book.OpenOf(player.Id)!;
        if (Live(player, alliance)) alliances.Tell(alliance);
        player.Schedule(new AllianceStirs(), NextStep(alliance));
    }

    /// <summary>In milliseconds, when to look again: as soon as a research ends or somebody comes.</summary>
    long NextStep(Alliance alliance)
    {
        var researchEnds = alliance.Techs.Values.Select(tech => tech.ResearchEnds).Where(end => end > 0);
        var arrivals = alliance.Newcomers.Take(1).Concat(alliance.Called.Take(1));
        return researchEnds.Concat(arrivals).Append(world.NowMilliseconds + Step).Min();
    }

    /// <summary>
    /// Removes members whose files were lost, since they will never leave by themselves, and nobody else could lead. It does so in all
    /// alliances, since whoever comes may look at any.
    /// </summary>
    void PutOutLostMembers()
    {
        foreach (long id in book.LostMembers.ToArray())
        {
            var alliance = book.OpenOf(id)!;
            if (alliance.Leader.Id == id && !ranks.TryReplaceLeader(alliance))
                members.Close(alliance);
            else
                members.PutOut(alliance, id);
        }
    }

    /// <returns>Whether members have come, gone or changed their rank.</returns>
    bool Live(Player player, Alliance alliance)
    {
        long now = world.NowMilliseconds;
        long from = Math.Max(alliance.LivedUntil, now - LongestAbsence);
        if (from >= now) return false;

        bool hasChanged = Receive(alliance, alliance.Newcomers, MembersWanted);
        hasChanged |= Receive(alliance, alliance.Called, Alliance.MostMembers);
        if (neighbours.Has(alliance.Leader.Id)) joining.ReadRequests(alliance);
        player.Raise(new AllianceLives(alliance, from, now));
        alliance.LivedUntil = now;
        return rules.Apply(alliance) || hasChanged;
    }

    /// <summary>
    /// Receives the lords whose time has come, as long as there is room. While the alliance asks for more than any free lord has, they wait
    /// for its leader to think better of it.
    /// </summary>
    /// <returns>Whether there is a new request, of which nobody has been told.</returns>
    bool Receive(Alliance alliance, List<long> arrivals, int room)
    {
        long now = world.NowMilliseconds;
        bool hasAsked = false;
        while (arrivals is [var next, ..] && next <= now)
        {
            arrivals.RemoveAt(0);
            if (alliance.Members.Count >= room) continue;

            world.At(next, () =>
            {
                if (FreeLordsFor(alliance).Any())
                    hasAsked |= ReceiveOne(alliance);
                else
                    arrivals.Add(Math.Max(now, arrivals.LastOrDefault()) + TimeSpan.MillisecondsPerHour);
            });
        }

        return hasAsked;
    }

    /// <summary>Lets the free lord who fits best join, or ask to.</summary>
    /// <returns>Whether he has asked.</returns>
    bool ReceiveOne(Alliance alliance)
    {
        var now = world.Now;
        double averageStage = alliance.Members.Average(member => StageOf(member.Id));
        var lord = FreeLordsFor(alliance)
            .MinBy(neighbour => Math.Abs(neighbour.StageAt(now) - averageStage) + Luck * neighbour.Dice("newcomer", alliance.Id))!;
        if (!alliance.IsOnRequest)
        {
            members.Enter(alliance, lord.Id);
            return false;
        }

        alliance.Requests[lord.Id] = world.Moment;
        return true;

        int StageOf(long personId) => neighbours.Find(personId)?.StageAt(now) ?? world.TryFindPlayer(personId)?.Progress.Stage ?? 1;
    }
}

/// <summary>It is time to see what has happened in the player's alliance.</summary>
sealed record AllianceStirs : PlayerEvent;

/// <summary>An alliance lives through some time, in milliseconds; each feature does what its neighbours do in it.</summary>
sealed record AllianceLives(Alliance Alliance, long From, long Until) : PlayerEvent
{
    /// <summary>The moments of something that happens once in each span, in milliseconds, each with dice of its own.</summary>
    public IEnumerable<(long Time, double Dice)> Moments(string purpose, long span)
    {
        for (long number = From / span; number <= Until / span; number++)
        {
            long time = number * span + (long)(span * FixedDice.Roll(purpose + " time", Alliance.Id, number));
            if (time > From && time <= Until) yield return (time, FixedDice.Roll(purpose, Alliance.Id, number));
        }
    }
}
