using Game.Config;

namespace LocalServer;

/// <summary>How a leader closes the alliance.</summary>
sealed class DisbandFeature(AllianceBookFeature book, AllianceFeature alliances, MembershipFeature members)
{
    /// <summary>How long other players can read that their alliance will be closed.</summary>
    static readonly TimeSpan notice = TimeSpan.FromHours(24);

    /// <summary>
    /// Closes the alliance at once if the leader is the only player in it. Else the others have a day to read of it, and the leader keeps
    /// it open by asking once more.
    /// </summary>
    public DisbandUnionAck Disband(Player player, DisbandUnionReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.Dissolution, out var err) is not { } alliance) return err;

        if (alliance.ClosesAt > 0)
        {
            alliance.ClosesAt = 0;
            alliances.Tell(alliance);
        }
        else if (book.PlayersIn(alliance).Any(other => other.Id != player.Id))
        {
            var end = player.Now + notice;
            alliance.ClosesAt = end.ToUnixTimeMilliseconds();
            player.Schedule(new AllianceCloses(alliance.Id), end);
            alliances.Tell(alliance);
        }
        else
        {
            members.Close(alliance);
        }

        return new();
    }

    public void OnAllianceCloses(Player player, AllianceCloses closing)
    {
        if (book.Find(closing.AllianceId) is not { ClosesAt: > 0 } alliance) return;

        if (alliance.ClosesAt <= player.NowMilliseconds) members.Close(book.Open(alliance.Id)!);
    }
}

/// <summary>The day is over after which the player's alliance was to be closed.</summary>
sealed record AllianceCloses(long AllianceId) : PlayerEvent;
