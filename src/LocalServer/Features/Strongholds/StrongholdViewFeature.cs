namespace LocalServer;

/// <summary>
/// Sends clients the neighbours in the buildings of alliances, just like the players' line-ups there, although they can't be seen on the
/// map.
/// </summary>
sealed class StrongholdViewFeature(World world, AllianceBookFeature book, NeighbourFeature neighbours, NeighbourMarchFeature outings)
{
    public void OnLooking(Player player, Looking looking)
    {
        long own = book.AllianceIdOf(player.Id);
        foreach (var (id, stronghold) in world.Alliances.Peek<Strongholds>().All)
        {
            // The alliance's windows show how strong the defenders of its own places are, wherever the player is looking on the map.
            var side = own != 0 && stronghold.AllianceId == own ? Side.Own : Side.Stranger;
            foreach (var lord in stronghold.Lords)
            {
                if (looking.CanSee(MapIds.Garrisons + lord.Id, MapUnitPlayerTroop, side, lord.Place))
                    looking.Add(Record(id, lord));
            }
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        long lordId = MapIds.NumberIn(MapIds.Garrisons, search.Id);
        if (lordId == 0) return;

        foreach (var (id, stronghold) in world.Alliances.Peek<Strongholds>().All)
        {
            if (stronghold.Lords.Find(lord => lord.Id == lordId) is { } found)
                search.Found = Record(id, found);
        }
    }

    EntityInfo Record(long building, GarrisonLord lord)
    {
        var way = Way.Standing(lord.Place, lord.Since);
        var record = outings.Record(neighbours.Find(lord.Id)!, MapIds.Garrisons + lord.Id, way, order: null, lord.Strength);
        record.PlayerTroop!.defend = new() { typ = TypeOf(building), ID = building };
        return record;
    }

    static MapUnitType TypeOf(long building) => building switch
    {
        >= MapIds.Throne => MapUnitThroneCity,
        >= MapIds.Areas => MapUnitCentralCity,
        _ => MapUnitFort,
    };
}
