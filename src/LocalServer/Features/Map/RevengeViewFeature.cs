namespace LocalServer;

/// <summary>How players see avengers: on the map, in their fights, and from the watch tower.</summary>
sealed class RevengeViewFeature(World world, NeighbourFeature neighbours, CityFeature cities, NeighbourMarchFeature outings)
{
    public void OnListing(Player player, ListingAttacks attacks)
    {
        if (player.Revenge.Army is not { IsHomeward: false } army || neighbours.Find(army.NeighbourId) is not { } avenger) return;
        if (player.City.Place?.DistanceTo(army.Way.To) is not 0) return;

        attacks.Infos.Add(new WatchTowerInfo
        {
            ph = avenger.Head,
            power = army.Strength,
            endTime = army.Way.End,
            coord = army.Way.At(player.NowMilliseconds),
            attackID = RevengeFeature.IdOf(player),
            targetID = MapIds.CityOf(player.Id),
        });
    }

    public void OnListing(Player player, ListingBattles listing)
    {
        foreach (var victim in world.Players)
        {
            if (victim.Revenge.Army?.Battle is { } battle)
                listing.Battles.Add((RevengeFeature.IdOf(victim), battle));
        }
    }

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var victim in world.Players)
        {
            if (victim.Revenge.Army is not { } army || neighbours.Find(army.NeighbourId) is not { } avenger)
                continue;

            // The player who is being attacked sees the avenger wherever they are looking.
            var side = victim == player ? Side.Own
                : cities.AreAllied(player, avenger.Id) ? Side.Ally
                : Side.Stranger;
            if (looking.CanSee(RevengeFeature.IdOf(victim), MapUnitPlayerTroop, side, army.Way))
                looking.Add(Record(victim, avenger, army));
        }
    }

    /// <summary>Avengers can't be attacked.</summary>
    public void OnAiming(Player player, Aiming aim)
    {
        if (VictimOf(aim.TargetId)?.Revenge.Army != null) aim.Refusal = ErrCodeTargetCoordChange;
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        var victim = VictimOf(search.Id);
        if (victim?.Revenge.Army is { } army && neighbours.Find(army.NeighbourId) is { } avenger)
            search.Found = Record(victim, avenger, army);
    }

    /// <summary>Returns the player whose avengers have this id, even if none is out; null for any other id.</summary>
    Player? VictimOf(long id) => world.Players.FirstOrDefault(player => RevengeFeature.IdOf(player) == id);

    EntityInfo Record(Player victim, Neighbour avenger, AvengingArmy army)
    {
        long city = MapIds.CityOf(victim.Id);
        var order = army switch
        {
            { Battle: not null } => null,
            { IsHomeward: true } => new MarchOrder(MarchActReturn, 0, army.Way.To),
            _ => new MarchOrder(MarchActAttack, city, army.Way.To),
        };
        var record = outings.Record(avenger, RevengeFeature.IdOf(victim), army.Way, order, army.Strength);
        if (army.Battle != null)
            record.PlayerTroop!.battleInfo = new BattleInfo { inBattle = true, target = city };
        return record;
    }
}
