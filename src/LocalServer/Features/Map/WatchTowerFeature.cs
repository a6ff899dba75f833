namespace LocalServer;

/// <summary>Warns players of attacks on their cities, and of neighbours who are marching to attack their alliance's areas.</summary>
sealed class WatchTowerFeature(World world, NeighbourFeature neighbours)
{
    /// <summary>Sends the list of attacks again, because attackers marching to the city's old location won't find it there.</summary>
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

    /// <summary>Warns a player that an attacker has set out. Does nothing for neighbours.</summary>
    public void Warn(long ownerId, string attackerName)
    {
        if (FindOwner(ownerId) is not { } owner) return;

        // The attackers may have arrived while the server was down.
        if (AttacksOn(owner).Exists(attack => attack.endTime > world.NowMilliseconds))
            owner.Remind(SelfProcessTp.SelfProc_BeAttackWarn, attackerName);
        SendAttacks(ownerId);
    }

    /// <summary>
    /// Sends a player the list of current attacks. This must also be called when one is over, because an empty list ends the alarm.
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

/// <summary>The attacks of which the player is warned are being listed. Each feature adds those of its kind.</summary>
sealed record ListingAttacks(List<WatchTowerInfo> Infos) : PlayerEvent;
