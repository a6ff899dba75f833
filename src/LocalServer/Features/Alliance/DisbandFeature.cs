using Game.Config;

namespace LocalServer;

/// <summary>Lets a leader close their alliance.</summary>
sealed class DisbandFeature(AllianceBookFeature book, AllianceFeature alliances, MembershipFeature members)
{
    /// <summary>How long before the closing the other players are notified.</summary>
    static readonly TimeSpan notice = TimeSpan.FromHours(24);

    /// <summary>
    /// Closes the alliance immediately if the leader is the only player in it. Otherwise it closes a day later, so that the others are
    /// warned; a second request by the leader cancels this.
    /// </summary>
    public DisbandUnionAck Disband(Player player, DisbandUnionReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.Dissolution, out var err) is not { } alliance) return err;

        if (alliance.ClosesAt > 0)
        {
            alliance.ClosesAt = 0;
            alliances.Notify(alliance);
        }
        else if (book.PlayersIn(alliance).Any(other => other.Id != player.Id))
        {
            var end = player.Now + notice;
            alliance.ClosesAt = end.ToUnixTimeMilliseconds();
            player.Schedule(new AllianceCloses(alliance.Id), end);
            alliances.Notify(alliance);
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

/// <summary>The day of notice is over. The closing may have been cancelled since.</summary>
sealed record AllianceCloses(long AllianceId) : PlayerEvent;
