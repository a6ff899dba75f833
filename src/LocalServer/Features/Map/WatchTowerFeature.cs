namespace LocalServer;

/// <summary>
/// Warns players of attacks on their cities and on their alliance's land, from when the attackers set out until the fight is over.
/// </summary>
sealed class WatchTowerFeature(World world, NeighbourFeature neighbours)
{
    /// <summary>Sends the list of attacks again, because attackers on their way to the old place won't find anybody there.</summary>
    public void OnMoved(Player player, CityMoved _) => SendAttacks(player.Id);

    public void List(Player player, WatchTowerReq request)
    {
        player.Send(new WatchTowerAck());
        SendAttacks(player.Id);
    }

    public WatchTowerInfosAck Show(Player player, WatchTowerInfosReq request) => new() { infos = AttacksOn(player) };

    public WatchTowerInfoAck Show(Player player, WatchTowerInfoReq request) =>
        AttacksOn(player).Find(attack => attack.attackID == request.unitID) is { } attack
            ? new() { info = attack }
            : new() { errCode = ErrCodeWatchTowerTargetNotFound };

    /// <summary>Warns the owner of a city that an attacker has set out.</summary>
    public void Warn(long ownerId, string attackerName)
    {
        if (FindOwner(ownerId) is not { } owner) return;

        // The attack may have begun and ended while the computer was asleep.
        if (AttacksOn(owner).Exists(attack => attack.endTime > world.NowMilliseconds))
            owner.Remind(SelfProcessTp.SelfProc_BeAttackWarn, attackerName);
        SendAttacks(ownerId);
    }

    /// <summary>
    /// Sends the owner of a city all current attacks. This must also be called when one is over, because an empty list ends the alarm.
    /// </summary>
    /// <param name="exceptId">An attack that is just being called off.</param>
    public void SendAttacks(long ownerId, long exceptId = 0)
    {
        if (FindOwner(ownerId) is not { } owner) return;

        var attacks = AttacksOn(owner).Where(attack => attack.attackID != exceptId);
        owner.Send(new WatchTowerNtf { watchTowers = attacks.ToDictionary(attack => attack.attackID, attack => attack.endTime) });
    }

    /// <summary>Returns the player to be warned; null for a neighbour, who needs no warning.</summary>
    Player? FindOwner(long ownerId) => neighbours.Has(ownerId) ? null : world.FindPlayer(ownerId);

    static List<WatchTowerInfo> AttacksOn(Player player)
    {
        var listing = new ListingAttacks([]);
        player.Raise(listing);
        return listing.Infos;
    }
}

/// <summary>The attacks on the player's city and on their alliance's land are being listed. Each feature adds those of its kind.</summary>
sealed record ListingAttacks(List<WatchTowerInfo> Infos) : PlayerEvent;
