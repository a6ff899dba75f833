namespace LocalServer;

/// <summary>
/// Sends neighbours into the buildings and areas of their alliance. They help to construct the buildings, and defend both. Which areas they
/// attack is decided by <see cref="NeighbourWarCourseFeature"/> and <see cref="AreaRaidFeature"/>.
/// </summary>
sealed class NeighbourWarFeature(
    World world, AllianceBookFeature book, CityFeature cities, DefenceFeature defence, StrongholdFeature strongholds,
    StrongholdFightFeature fights, AreaFeature areas)
{
    const int BuilderCount = 4;
    const int Defenders = 2;

    static readonly TimeSpan firstBuilderDelay = TimeSpan.FromSeconds(20);
    static readonly TimeSpan builderInterval = TimeSpan.FromMinutes(10);

    LandBook LandBook => world.Alliances.Peek<LandBook>();

    public void OnPlaced(Player player, LandBuildingPlaced placed) =>
        player.Schedule(new BuildersCome(placed.Id, placed.Place), player.Now + firstBuilderDelay);

    public void OnBuildersComing(Player player, BuildersCome come)
    {
        long own = book.AllianceIdOf(player.Id);
        long now = world.Moment;
        var building = LandBook.Buildings.Find(placed => placed.Id == come.Id);
        if (building == null || building.AllianceId != own) return;

        var builders = LordsOf(own, come.Place, BuilderCount, now);
        fights.Send(player, come.Id, builders, now);

        // All neighbours may be stationed elsewhere, as during a battle for the throne.
        if (builders.Count == 0 && !building.IsClaimed) player.Schedule(come, player.Time + builderInterval);
    }

    /// <summary>Sends the builders home, except for two who stay to defend the building.</summary>
    public void OnStanding(Player player, LandBuildingStands stands)
    {
        long[] staying = [.. strongholds.Peek(stands.Id).Lords.Take(Defenders).Select(lord => lord.Id)];
        strongholds.RemoveLords(stands.Id, lord => !staying.Contains(lord.Id));
    }

    public void OnChanged(Player player, AreaChanged changed)
    {
        if (changed.AllianceId == 0) return;

        // Players can immediately take back what they have lost to neighbours.
        if (book.HasPlayers(changed.Former) && !book.HasPlayers(changed.AllianceId))
            areas.Open(changed.Area).PeaceUntil = 0;

        Defend(player, areas.RowOf(changed.Area), changed.AllianceId, changed.Time);
    }

    /// <summary>If the player sets out to attack an empty area or building, neighbours from the alliance that owns it defend it.</summary>
    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action != MarchActAttack) return;

        long target = order.TargetId;
        long owner = OwnerOf(target);
        if (owner == 0 || owner == book.AllianceIdOf(player.Id) || strongholds.Inside(target).Count > 0) return;

        long now = player.NowMilliseconds;
        fights.Send(player, target, DefendersOf(target, order.Place, owner, now), now);
    }

    /// <summary>Returns the alliance that owns an area or building; 0 for none.</summary>
    long OwnerOf(long id)
    {
        if (areas.Find(id) is { } row) return areas.Peek(row.Id).OwnerId;

        return LandBook.Buildings.Find(building => building.Id == id && building.IsClaimed)?.AllianceId ?? 0;
    }

    /// <summary>Returns the nearest neighbours of an alliance who aren't stationed anywhere yet.</summary>
    public IReadOnlyList<GarrisonLord> LordsOf(long allianceId, Coord place, int count, long time)
    {
        var standing = world.Alliances.Peek<Strongholds>().All.Values.SelectMany(stronghold => stronghold.Lords);
        var busy = standing.Select(lord => lord.Id).ToHashSet();
        var nearest = book.NeighboursIn(book.Find(allianceId))
            .Where(lord => !busy.Contains(lord.Id))
            .OrderBy(lord => cities.HomeOf(lord).DistanceTo(place))
            .Take(count);
        return [.. nearest.Select(lord => new GarrisonLord(lord.Id, defence.Of(lord.Id, time).Strength))];
    }

    /// <summary>Sends the nearest neighbours of an alliance to defend its area.</summary>
    public void Defend(Player witness, CUnionWarArea row, long allianceId, long time)
    {
        long id = AreaFeature.IdOf(row.Id);
        fights.Send(witness, id, DefendersOf(id, AreaFeature.PositionOf(row), allianceId, time), time);
    }

    /// <summary>
    /// Returns the neighbours whom an alliance sends to defend what it holds. In an area of an alliance without players, each is at least
    /// half as strong as the area's guards were.
    /// </summary>
    IReadOnlyList<GarrisonLord> DefendersOf(long id, Coord place, long allianceId, long time)
    {
        long beatenGuards = 0;
        if (areas.Find(id) is { } row && !book.HasPlayers(allianceId)) beatenGuards = areas.PowerOf(areas.BuildingOf(row));
        var lords = LordsOf(allianceId, place, Defenders, time);
        return [.. lords.Select(lord => lord with { Strength = Math.Max(beatenGuards / Defenders, lord.Strength) })];
    }
}

sealed record BuildersCome(long Id, Coord Place) : PlayerEvent;
