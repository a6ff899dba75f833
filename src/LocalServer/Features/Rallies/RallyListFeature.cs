namespace LocalServer;

/// <summary>Answers requests about rallies, and shows rallies on the map. It doesn't change any.</summary>
sealed class RallyListFeature(
    World world, RallyBookFeature rallies, RallyViewFeature views, AllianceBookFeature book, ScoutFeature scouts,
    NeighbourFeature neighbours, NeighbourMarchFeature outings, NeighbourRallyFeature neighbourRallies)
{
    public RallyListAck List(Player player, RallyListReq request) =>
        new() { rally = [.. rallies.Of(book.AllianceIdOf(player.Id)).Select(views.Record)] };

    public RallyJoinCountAck Count(Player player, RallyJoinCountReq request) =>
        new() { count = player.Sections.Peek<RallyGains>().PaidOn(player.Day) };

    public RallyHistoryAck ListPast(Player player, RallyHistoryReq request)
    {
        long own = book.AllianceIdOf(player.Id);
        var withPlayers = world.Alliances.Peek<Rallies>().History.GetValueOrDefault(own) ?? [];
        return new() { historyEntities = [.. withPlayers, .. neighbourRallies.PastOf(own).Select(views.HistoryRecord)] };
    }

    /// <summary>Lets members scout the target of a rally.</summary>
    public RallyScoutAck Scout(Player player, RallyScoutReq request)
    {
        if (!rallies.IsTargeted(book.AllianceIdOf(player.Id), request.targetId)) return ErrCodeRallyTroopDisappear;

        var answer = scouts.Scout(player, new NewScoutReq { targetID = request.targetId });
        return new() { err = answer.errCode, infos = answer.info };
    }

    public void OnLooking(Player player, Looking looking)
    {
        long now = player.NowMilliseconds;
        long own = book.AllianceIdOf(player.Id);
        var seen = rallies.Of(own).Concat(rallies.WithPlayers.Where(rally => rally.AllianceId != own));
        foreach (var rally in seen)
        {
            // Players can see the rallies of their alliance wherever they are looking.
            var side = rally.AllianceId == own || rally.Find(player.Id) != null ? Side.Own : Side.Stranger;
            if (side == Side.Stranger && rally.IsGathering) continue;

            if (looking.CanSee(rally.Id, MapUnitRallyTroop, side, rally.Way))
                looking.Add(views.Record(rally).rallyDetail);
            if (rally.IsGathering) ShowMarchingNeighbours(looking, rally, now);
        }
    }

    void ShowMarchingNeighbours(Looking looking, Rally rally, long now)
    {
        foreach (var member in rally.DepartedBy(now).Where(member => !member.Way.IsOver(now)))
        {
            if (neighbours.Find(member.PersonId) is not { } lord) continue;
            if (!looking.CanSee(member.TroopId, MapUnitPlayerTroop, Side.Stranger, member.Way)) continue;

            var order = new MarchOrder(MarchActJoinRally, rally.Id, member.Way.To);
            looking.Add(outings.Record(lord, member.TroopId, member.Way, order, member.Strength));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (!MapIds.IsIn(MapIds.Rallies, search.Id)) return;

        var all = rallies.Of(book.AllianceIdOf(player.Id)).Concat(rallies.WithPlayers);
        if (all.FirstOrDefault(rally => rally.Id == search.Id) is { } rally)
            search.Found = views.Entity(rally);
    }

    public void OnListing(Player player, ListingBattles listing)
    {
        foreach (var rally in rallies.WithPlayers)
        {
            if (rally.Battle is { } battle) listing.Battles.Add((rally.Id, battle));
        }
    }
}
