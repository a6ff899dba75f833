namespace LocalServer;

/// <summary>Which members of alliances are online, and when the others were last seen.</summary>
sealed class PresenceFeature(World world, NeighbourFeature neighbours, AllianceBookFeature book, ChatArchiveFeature chats)
{
    /// <summary>In milliseconds: how long a neighbour who comes online after a reminder stays.</summary>
    const long RemindedVisitDuration = 30 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds: how long a neighbour stays online after joining or writing in the alliance's chat.</summary>
    const long StayAfterActivity = 5 * TimeSpan.MillisecondsPerMinute;

    public void OnLoggedIn(Player player, LoggedIn _) => player.AllianceLife.LastSeen = player.NowMilliseconds;

    public void OnLoggedOut(Player player, LoggedOut _) => player.AllianceLife.LastSeen = player.NowMilliseconds;

    /// <summary>Returns whether a member is online, and when they were last seen, in milliseconds; 0 if that isn't known.</summary>
    public (bool IsOnline, long LastSeen) Of(Member member)
    {
        if (neighbours.Find(member.Id) is { } neighbour) return Of(neighbour, member);

        var player = world.TryFindPlayer(member.Id);
        return player?.Session != null ? (true, world.NowMilliseconds) : (false, player?.Sections.Peek<AllianceLife>().LastSeen ?? 0);
    }

    /// <summary>
    /// Neighbours are online at their usual hours, after a reminder, and for a while after joining or writing in the chat. One who has
    /// stopped playing starts again after a reminder.
    /// </summary>
    (bool IsOnline, long LastSeen) Of(Neighbour neighbour, Member member)
    {
        long now = world.NowMilliseconds;
        bool hasCome = member.ComesAt > 0 && member.ComesAt <= now;
        if (member.AwaySince > 0 && !hasCome) return (false, member.AwaySince);

        long lastWord = chats.LastSpokeAt(member.Id, ChatAddress.OfAlliance(book.AllianceIdOf(member.Id)));
        long leavesAfterDeed = Math.Max(member.Since, lastWord) + StayAfterActivity;
        long leavesAfterVisit = hasCome ? member.ComesAt + RemindedVisitDuration : 0;
        long leaves = Math.Max(leavesAfterDeed, leavesAfterVisit);
        if (now < leaves) return (true, now);

        var (isOnline, lastSeen) = Habits.PresenceOf(neighbour, world.Now);
        return (isOnline, Math.Max(lastSeen.ToUnixTimeMilliseconds(), leaves));
    }
}
