namespace LocalServer;

/// <summary>Which members of alliances are in the game, and since when the others aren't.</summary>
sealed class PresenceFeature(World world, NeighbourFeature neighbours, AllianceBookFeature book, ChatArchiveFeature chats)
{
    /// <summary>In milliseconds: how long a neighbour who was reminded to come stays.</summary>
    const long VisitOfReminded = 30 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds: how long a neighbour who has just joined or written something stays.</summary>
    const long Afterwards = 5 * TimeSpan.MillisecondsPerMinute;

    public void OnLoggedIn(Player player, LoggedIn _) => player.AllianceLife.LastSeen = player.NowMilliseconds;

    public void OnLoggedOut(Player player, LoggedOut _) => player.AllianceLife.LastSeen = player.NowMilliseconds;

    /// <summary>Whether somebody is in the game, and if not, since when he isn't.</summary>
    public (bool IsOnline, long LastSeen) Of(Member member)
    {
        if (neighbours.Find(member.Id) is { } neighbour) return Of(neighbour, member);

        var player = world.TryFindPlayer(member.Id);
        return player?.Session != null ? (true, world.NowMilliseconds) : (false, player?.Sections.Peek<AllianceLife>().LastSeen ?? 0);
    }

    /// <summary>
    /// Neighbours come at their usual hours, and beyond them are there when they were reminded or have just done something. One who has
    /// stopped coming begins again with the visit for which he was reminded.
    /// </summary>
    (bool IsOnline, long LastSeen) Of(Neighbour neighbour, Member member)
    {
        long now = world.NowMilliseconds;
        bool hasCome = member.ComesAt > 0 && member.ComesAt <= now;
        if (member.AwaySince > 0 && !hasCome) return (false, member.AwaySince);

        long lastWord = chats.LastWordOf(member.Id, ChatAddress.OfAlliance(book.IdOf(member.Id)));
        long leavesAfterDeed = Math.Max(member.Since, lastWord) + Afterwards;
        long leavesAfterVisit = hasCome ? member.ComesAt + VisitOfReminded : 0;
        long leaves = Math.Max(leavesAfterDeed, leavesAfterVisit);
        if (now < leaves) return (true, now);

        var (isOnline, lastSeen) = Habits.PresenceOf(neighbour, world.Now);
        return (isOnline, Math.Max(lastSeen.ToUnixTimeMilliseconds(), leaves));
    }
}
