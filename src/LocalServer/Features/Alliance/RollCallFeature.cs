using Game.Config;

namespace LocalServer;

/// <summary>Lets officers remind members that the alliance needs them.</summary>
sealed class RollCallFeature(
    World world, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    PresenceFeature presence)
{
    /// <summary>In seconds: how long it takes until a neighbour who was reminded comes online.</summary>
    const int MinArrivalDelay = 60, MaxArrivalDelay = 240;

    /// <summary>
    /// Reminds a member. A neighbour comes online within minutes; a player is notified immediately, or else at the next login.
    /// </summary>
    public UnionMemberMessagePushAck Remind(Player player, UnionMemberMessagePushReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.CheckOnline, out var err);
        if (alliance != null && alliance.Find(request.targetId) == null) err = ErrCodeTargetNotInUnion;
        if (err == ErrCodeSuccess) Call(player, alliance!, alliance!.Find(request.targetId)!);
        return new() { errCode = err, targetId = request.targetId };
    }

    void Call(Player player, Alliance alliance, Member member)
    {
        if (neighbours.Has(member.Id))
        {
            // A member who had stopped playing may have been online since, after an earlier reminder.
            if (member.AwaySince > 0) member.AwaySince = presence.Of(member).LastSeen;

            member.ComesAt = player.Now.AddSeconds(player.Random.Next(MinArrivalDelay, MaxArrivalDelay)).ToUnixTimeMilliseconds();
            player.Schedule(new MemberComes(alliance.Id, member.Id), member.ComesAt);
            return;
        }

        if (world.TryFindPlayer(member.Id) is not { } called) return;

        called.AllianceLife.CalledBy.Add(player.Id);
        if (called.Session != null) SendCalls(called);
    }

    public void OnLoggedIn(Player player, LoggedIn _) => SendCalls(player);

    /// <summary>
    /// Notifies the player of all reminders, except by people whom they have blocked or who are no longer in their alliance.
    /// </summary>
    void SendCalls(Player player)
    {
        var life = player.AllianceLife;
        foreach (long caller in life.CalledBy.Where(caller => !player.HasBlocked(caller)))
        {
            if (book.AllianceOf(player.Id)?.Find(caller) != null && people.FindPerson(caller) is { } person)
                player.Send(new MarqueeNtf { id = "Alliance_called", args = [person.Name] });
        }

        life.CalledBy.Clear();
    }

    public void OnMemberComes(Player player, MemberComes coming)
    {
        if (book.Find(coming.AllianceId) is { } alliance) alliances.Notify(alliance);
    }
}

/// <summary>A neighbour who was reminded has come online.</summary>
sealed record MemberComes(long AllianceId, long MemberId) : PlayerEvent;
