namespace LocalServer;

/// <summary>Warns players of attacks on their cities and their alliance's land, from when these set out until they are over.</summary>
sealed class WatchTowerFeature(World world, NeighbourFeature neighbours)
{
    /// <summary>Sends the list of attacks again, since whoever was on his way to the old place finds nobody there.</summary>
    public void OnMoved(Player player, CityMoved _) => TellOfAttacks(player.Id);

    public void List(Player player, WatchTowerReq request)
    {
        player.Send(new WatchTowerAck());
        TellOfAttacks(player.Id);
    }

    public WatchTowerInfosAck Show(Player player, WatchTowerInfosReq request) => new() { infos = AttacksOn(player) };

    public WatchTowerInfoAck Show(Player player, WatchTowerInfoReq request) =>
        AttacksOn(player).Find(attack => attack.attackID == request.unitID) is { } attack
            ? new() { info = attack }
            : new() { errCode = ErrCodeWatchTowerTargetNotFound };

    /// <summary>Warns the owner of a city that an attack has set out.</summary>
    public void Warn(long ownerId, string attackerName)
    {
        if (FindOwner(ownerId) is not { } owner) return;

        // While the machine slept, the attack may have set out and been over.
        if (AttacksOn(owner).Exists(attack => attack.endTime > world.NowMilliseconds))
            owner.Remind(SelfProcessTp.SelfProc_BeAttackWarn, attackerName);
        TellOfAttacks(ownerId);
    }

    /// <summary>Tells a city's owner which attacks are under way. Call it when one is over, too: an empty list ends the alarm.</summary>
    /// <param name="exceptId">An attack that is just being called off.</param>
    public void TellOfAttacks(long ownerId, long exceptId = 0)
    {
        if (FindOwner(ownerId) is not { } owner) return;

        var attacks = AttacksOn(owner).Where(attack => attack.attackID != exceptId);
        owner.Send(new WatchTowerNtf { watchTowers = attacks.ToDictionary(attack => attack.attackID, attack => attack.endTime) });
    }

    /// <summary>The player to be warned; null for a neighbour, whom nobody needs to warn.</summary>
    Player? FindOwner(long ownerId) => neighbours.Has(ownerId) ? null : world.FindPlayer(ownerId);

    static List<WatchTowerInfo> AttacksOn(Player player)
    {
        var listing = new ListingAttacks([]);
        player.Raise(listing);
        return listing.Infos;
    }
}

/// <summary>The player wants to know who is on the way to his city or his alliance's land; each feature adds those of its kind.</summary>
sealed record ListingAttacks(List<WatchTowerInfo> Infos) : PlayerEvent;
