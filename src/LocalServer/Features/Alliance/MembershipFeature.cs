using Game.Config;

namespace LocalServer;

/// <summary>Adds members to alliances and removes them. All ways of joining and leaving end here.</summary>
sealed class MembershipFeature(
    World world, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    AssetFeature assets, MailFeature mail)
{
    /// <summary>Diamonds for joining an alliance for the first time.</summary>
    const int WelcomeGift = 50;

    const int WelcomeLetter = 17111655;

    /// <summary>Makes a neighbour or a player a member.</summary>
    public void Enter(Alliance alliance, long personId)
    {
        if (!neighbours.Has(personId) && people.FindPerson(personId)?.Player is { } player)
        {
            Enter(alliance, player);
            return;
        }

        Seat(alliance, personId);
        alliances.Notify(alliance);
        Announce(alliance, personId, MemberMove.Joined);
    }

    public void Enter(Alliance alliance, Player player, int rank = 1)
    {
        bool isFirst = !player.AllianceLife.HasJoined;
        player.AllianceLife.HasJoined = true;
        Seat(alliance, player.Id, rank);

        player.Send(new JoinUnionNtf { ID = alliance.Id, nickName = alliance.Tag, name = alliance.Name });
        alliances.Notify(alliance);
        player.Raise(new JoinedAlliance(alliance.Id, isFirst));
        if (alliance.Members.Count > 1) Announce(alliance, player.Id, MemberMove.Joined);

        if (!isFirst) return;

        // This item moves the player's city to the alliance's land.
        assets.Grant(player, Amount.Item((int)MetaConfig.UnionTeleportItemID));
        mail.Send(player, WelcomeLetter, [alliance.Name], [Amount.Diamonds(WelcomeGift)]);
    }

    /// <summary>Makes a person a member, and updates the other alliances that they had asked to join.</summary>
    void Seat(Alliance alliance, long personId, int rank = 1)
    {
        foreach (var other in book.Seat(alliance, personId, rank)) alliances.Notify(other);
    }

    /// <summary>Ends a person's membership.</summary>
    /// <param name="wasRemoved">True if the person was removed rather than leaving.</param>
    public void RemoveMember(Alliance alliance, long personId, bool wasRemoved = false)
    {
        people.FindPerson(personId)?.Player?.Raise(new LeavingAlliance());
        book.RemoveMember(alliance, personId);
        if (wasRemoved) DelayReturn(alliance, personId);
        alliances.Notify(alliance);
        Announce(alliance, personId, wasRemoved ? MemberMove.Removed : MemberMove.Left);
        if (people.FindPerson(personId)?.Player is not { } player) return;

        NotifyLeft(alliance, player);
        if (wasRemoved) mail.Send(player, ReportTemplate.Removed, [alliance.Name]);
    }

    public void Close(Alliance alliance)
    {
        Player[] players = [.. book.PlayersIn(alliance)];
        players.FirstOrDefault()?.Raise(new AllianceEnds(alliance.Id));
        foreach (var player in players) player.Raise(new LeavingAlliance());
        book.Close(alliance);
        foreach (var asking in alliance.Requests.Keys.Select(id => people.FindPerson(id)?.Player).OfType<Player>())
            SendAnswer(asking, alliance, isWelcome: false);
        foreach (var player in players)
        {
            NotifyLeft(alliance, player);
            mail.Send(player, ReportTemplate.Disbanded, [alliance.Name]);
        }
    }

    /// <summary>Tells a player whether their request to join was accepted.</summary>
    public void SendAnswer(Player player, Alliance alliance, bool isWelcome)
    {
        player.Send(new UnionApplyResponseNtf { ID = alliance.Id, isAgree = isWelcome, name = alliance.Name });
        if (!isWelcome) mail.Send(player, ReportTemplate.Declined, [alliance.Name]);
    }

    /// <summary>Keeps a neighbour who was refused or removed from coming back uninvited for some days.</summary>
    public void DelayReturn(Alliance alliance, long personId)
    {
        if (neighbours.Has(personId)) alliance.TurnedAway[personId] = world.Moment;
    }

    void Announce(Alliance alliance, long personId, MemberMove move) =>
        book.PlayersIn(alliance).FirstOrDefault()?.Raise(new MemberMoved(alliance.Id, personId, move));

    static void NotifyLeft(Alliance alliance, Player player)
    {
        player.Send(new QuitUnionNtf { ID = alliance.Id, nickName = alliance.Tag, name = alliance.Name });
        player.Raise(new LeftAlliance(alliance.Id));
    }
}

/// <summary>The player has become a member of an alliance.</summary>
sealed record JoinedAlliance(long AllianceId, bool IsFirst) : PlayerEvent;

/// <summary>The player's alliance is about to be closed. This is raised for only one player, while everyone is still a member.</summary>
sealed record AllianceEnds(long AllianceId) : PlayerEvent;

/// <summary>The player is about to leave their alliance, but is still a member.</summary>
sealed record LeavingAlliance : PlayerEvent;

/// <summary>The player is no longer a member.</summary>
sealed record LeftAlliance(long AllianceId) : PlayerEvent;

/// <summary>Whether a person has joined, has left, or was removed.</summary>
enum MemberMove { Joined, Left, Removed }

/// <summary>A player or neighbour has joined or left the player's alliance. This is raised for only one of its players.</summary>
sealed record MemberMoved(long AllianceId, long PersonId, MemberMove Move) : PlayerEvent
{
    public bool HasJoined => Move == MemberMove.Joined;
}
