namespace LocalServer;

/// <summary>
/// Simulates what neighbours do in an alliance. The simulation catches up, by a week at most, when a player joins or logs in, and continues
/// while players of the alliance are online.
/// </summary>
sealed class AllianceLifeFeature(
    World world, NeighbourFeature neighbours, AllianceBookFeature book, AllianceFeature alliances, JoinFeature joining,
    MembershipFeature members, RankFeature ranks, MemberRuleFeature rules)
{
    /// <summary>From this size on, neighbours no longer come on their own, only if they are called or invited.</summary>
    const int TargetMemberCount = 25;

    /// <summary>In milliseconds: the longest interval between two steps while a player of the alliance is online.</summary>
    const long Step = 5 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds: the longest period that is caught up on. Neighbours who wanted to join earlier still do.</summary>
    const long MaxAbsence = 7 * TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds: how long a neighbour who was turned away stays away unless invited.</summary>
    const long ReapplyDelay = 5 * TimeSpan.MillisecondsPerDay;

    /// <summary>In stages: how much worse a neighbour may fit than another and still be chosen by chance.</summary>
    const int Luck = 8;

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        RemoveLostMembers();
        RunStep(player);
    }

    public void OnJoined(Player player, JoinedAlliance _) => RunStep(player);

    public void OnWorkScheduled(Player player, AllianceWorkScheduled _) => RunStep(player);

    public void OnNextStep(Player player, AllianceStirs _)
    {
        if (player.Session == null) return;

        // If the game ends without a logout, the others still know roughly when the player was last online.
        player.AllianceLife.LastSeen = player.NowMilliseconds;
        RunStep(player);
    }

    /// <summary>
    /// Returns neighbours without an alliance who meet this one's requirements, haven't asked to join it, and weren't turned away recently.
    /// </summary>
    public IEnumerable<Neighbour> CandidatesFor(Alliance alliance) => neighbours.All
        .Where(lord => book.AllianceIdOf(lord.Id) == 0)
        .Where(lord => !alliance.Requests.ContainsKey(lord.Id))
        .Where(lord => alliance.TurnedAway.GetValueOrDefault(lord.Id) <= world.Moment - ReapplyDelay)
        .Where(lord => lord.CastleAt(world.Now) >= alliance.CastleNeeded);

    void RunStep(Player player)
    {
        if (book.AllianceIdOf(player.Id) == 0) return;

        var alliance = book.OpenAllianceOf(player.Id)!;
        if (Live(player, alliance)) alliances.Notify(alliance);
        player.Schedule(new AllianceStirs(), NextStepTime(alliance));
    }

    /// <summary>
    /// Returns when to run the simulation again, in milliseconds: after the normal step, or sooner if research ends or a neighbour arrives.
    /// </summary>
    long NextStepTime(Alliance alliance)
    {
        var researchEnds = alliance.Techs.Values.Select(tech => tech.ResearchEnds).Where(end => end > 0);
        var arrivals = alliance.Newcomers.Take(1).Concat(alliance.Called.Take(1));
        return researchEnds.Concat(arrivals).Append(world.NowMilliseconds + Step).Min();
    }

    /// <summary>Removes members whose characters were lost, from all alliances, because players can look at any of them.</summary>
    void RemoveLostMembers()
    {
        foreach (long id in book.LostMembers.ToArray())
        {
            var alliance = book.OpenAllianceOf(id)!;
            if (alliance.Leader.Id == id && !ranks.TryReplaceLeader(alliance))
                members.Close(alliance);
            else
                members.RemoveMember(alliance, id);
        }
    }

    /// <returns>Whether the players in the alliance have to be notified.</returns>
    bool Live(Player player, Alliance alliance)
    {
        long now = world.NowMilliseconds;
        long from = Math.Max(alliance.LivedUntil, now - MaxAbsence);
        if (from >= now) return false;

        bool hasChanged = Receive(alliance, alliance.Newcomers, TargetMemberCount);
        hasChanged |= Receive(alliance, alliance.Called, Alliance.MaxMembers);
        if (neighbours.Has(alliance.Leader.Id)) joining.AnswerRequests(alliance);
        player.Raise(new AllianceLives(alliance, from, now));
        alliance.LivedUntil = now;
        return rules.Apply(alliance) || hasChanged;
    }

    /// <summary>
    /// Lets neighbours join, or ask to join, when their time has come and there is room. Without candidates, the arrival is postponed.
    /// </summary>
    /// <returns>Whether there is a new request to join that nobody has been notified of.</returns>
    bool Receive(Alliance alliance, List<long> arrivals, int maxMembers)
    {
        long now = world.NowMilliseconds;
        bool hasAsked = false;
        while (arrivals is [var next, ..] && next <= now)
        {
            arrivals.RemoveAt(0);
            if (alliance.Members.Count >= maxMembers) continue;

            world.RunAt(next, () =>
            {
                if (CandidatesFor(alliance).Any())
                    hasAsked |= RecruitOne(alliance);
                else
                    arrivals.Add(Math.Max(now, arrivals.LastOrDefault()) + TimeSpan.MillisecondsPerHour);
            });
        }

        return hasAsked;
    }

    /// <summary>Lets a free neighbour who fits well join, or ask to join.</summary>
    /// <returns>Whether the neighbour has asked to join.</returns>
    bool RecruitOne(Alliance alliance)
    {
        var now = world.Now;
        double averageStage = alliance.Members.Average(member => StageOf(member.Id));
        var lord = CandidatesFor(alliance)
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

/// <summary>The next step in the simulation of the player's alliance is due.</summary>
sealed record AllianceStirs : PlayerEvent;

/// <summary>
/// A period of an alliance is being simulated; times are in milliseconds. Each feature does its part of what the neighbours do.
/// </summary>
sealed record AllianceLives(Alliance Alliance, long From, long Until) : PlayerEvent
{
    /// <summary>Returns when something that happens once per span takes place, in milliseconds, each time with a random number.</summary>
    public IEnumerable<(long Time, double Dice)> Occurrences(string purpose, long span)
    {
        for (long number = From / span; number <= Until / span; number++)
        {
            long time = number * span + (long)(span * FixedDice.Roll(purpose + " time", Alliance.Id, number));
            if (time > From && time <= Until) yield return (time, FixedDice.Roll(purpose, Alliance.Id, number));
        }
    }
}
