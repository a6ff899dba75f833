namespace LocalServer;

/// <summary>
/// The neighbours' part in the fight for land. They help to build what their alliance has placed, defend what it holds, and take areas from
/// each other. Those of players are <see cref="AreaRaidFeature"/>'s.
/// </summary>
sealed class NeighbourWarFeature(
    World world, AllianceBookFeature book, NeighbourFeature neighbours, CityFeature cities, DefenceFeature defence,
    StrongholdFeature strongholds, StrongholdFightFeature fights, AreaFeature areas)
{
    const int Builders = 4;
    const int Defenders = 2;

    /// <summary>The share of alliances that try to take an area on a day.</summary>
    const double ShareWhoAttack = .25;

    /// <summary>In days. What neighbours would have taken before is left out.</summary>
    const int LongestAbsence = 30;

    static readonly TimeSpan firstBuilder = TimeSpan.FromSeconds(20);
    static readonly TimeSpan nextBuilder = TimeSpan.FromMinutes(10);

    const long Day = (long)TimeSpan.MillisecondsPerDay;

    LandBook LandBook => world.Alliances.Peek<LandBook>();

    public void OnPlaced(Player player, LandBuildingPlaced placed) =>
        player.Schedule(new BuildersCome(placed.Id, placed.Place), player.Now + firstBuilder);

    public void OnBuildersComing(Player player, BuildersCome come)
    {
        long own = book.IdOf(player.Id);
        long now = world.Moment;
        var building = LandBook.Buildings.Find(placed => placed.Id == come.Id);
        if (building == null || building.AllianceId != own) return;

        var builders = LordsOf(own, come.Place, Builders, now);
        fights.Send(player, come.Id, builders, now);

        // All may stand elsewhere, as during a battle for the throne.
        if (builders.Count == 0 && !building.IsClaimed) player.Schedule(come, player.Time + nextBuilder);
    }

    /// <summary>Sends the builders home, but for two who stay to defend what they have built.</summary>
    public void OnStanding(Player player, LandBuildingStands stands)
    {
        long[] staying = [.. strongholds.Look(stands.Id).Lords.Take(Defenders).Select(lord => lord.Id)];
        strongholds.RemoveLords(stands.Id, lord => !staying.Contains(lord.Id));
    }

    public void OnChanged(Player player, AreaChanged changed)
    {
        if (changed.AllianceId == 0) return;

        // What players have lost to neighbours they can take back at once.
        if (HasPlayers(changed.Former) && !HasPlayers(changed.AllianceId))
            areas.Open(changed.Area).PeaceUntil = 0;

        Defend(player, areas.RowOf(changed.Area), changed.AllianceId, changed.Time);
    }

    /// <summary>Sends somebody to a neighbours' building that nobody defends, while the attackers are on their way.</summary>
    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action != MarchActAttack) return;

        long target = order.TargetId;
        long owner = OwnerOf(target);
        if (owner == 0 || owner == book.IdOf(player.Id) || strongholds.Inside(target).Count > 0) return;

        long now = player.NowMilliseconds;
        fights.Send(player, target, DefendersOf(target, order.Place, owner, now), now);
    }

    /// <summary>What neighbours have taken from each other since somebody looked last. Players' areas stay out of it.</summary>
    public void OnLoggedIn(Player witness, LoggedIn _)
    {
        long today = witness.Day;
        long from = world.Alliances.Peek<AreaBook>().LivedUntil;
        if (from == today) return;

        world.Alliances.Get<AreaBook>().LivedUntil = today;

        // Since yesterday, so that players can attack it at once.
        long time = (today - 1) * Day;
        foreach (var (area, owner) in TakenBetween(from, today))
        {
            if (areas.Look(area).OwnerId == owner) continue;

            strongholds.SendAllHome(AreaFeature.IdOf(area), time);
            areas.Give(witness, area, owner, time);
        }

        Relieve(witness);
    }

    /// <summary>The alliance that has this area or building; 0 for none.</summary>
    long OwnerOf(long id)
    {
        if (areas.Find(id) is { } row) return areas.Look(row.Id).OwnerId;

        return LandBook.Buildings.Find(building => building.Id == id && building.IsClaimed)?.AllianceId ?? 0;
    }

    /// <summary>The nearest neighbours of an alliance who stand nowhere else.</summary>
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

    /// <summary>Sends the nearest neighbours of that alliance into its area.</summary>
    public void Defend(Player witness, CUnionWarArea row, long allianceId, long time)
    {
        long id = AreaFeature.IdOf(row.Id);
        fights.Send(witness, id, DefendersOf(id, AreaFeature.PlaceOf(row), allianceId, time), time);
    }

    /// <summary>
    /// In an area they are together at least as strong as the guards whom their alliance has beaten there. Where players are, it is they
    /// who have beaten them, and who have to help.
    /// </summary>
    IReadOnlyList<GarrisonLord> DefendersOf(long id, Coord place, long allianceId, long time)
    {
        long guards = 0;
        if (areas.Find(id) is { } row && !HasPlayers(allianceId)) guards = areas.PowerOf(areas.BuildingOf(row));
        var lords = LordsOf(allianceId, place, Defenders, time);
        return [.. lords.Select(lord => lord with { Strength = Math.Max(guards / Defenders, lord.Strength) })];
    }

    /// <summary>The alliances in which there is no player.</summary>
    public IEnumerable<AllianceCard> OfNeighboursAlone =>
        neighbours.Alliances.Where(card => book.NeighboursIn(book.Find(card.Id)).Any() && !HasPlayers(card.Id));

    bool HasPlayers(long allianceId) =>
        world.Alliances.Peek<AllianceBook>().Alliances.TryGetValue(allianceId, out var kept) && book.PlayersIn(kept).Any();

    /// <summary>The areas that have changed hands, and who has them at the end.</summary>
    Dictionary<int, long> TakenBetween(long from, long today)
    {
        var cards = OfNeighboursAlone.ToArray();
        Dictionary<int, long> owners = [];
        for (long day = Math.Max(from, today - LongestAbsence) + 1; day <= today; day++)
        {
            foreach (var card in cards)
            {
                // At the first look every other alliance has an area.
                bool isFirst = from == 0 && day == today;
                bool attacks = isFirst ? card.Id % 2 != 0 : FixedDice.Roll("area", card.Id, day) <= ShareWhoAttack;
                if (attacks && NearestFor(card.Id, owners) is { } row) owners[row.Id] = card.Id;
            }
        }

        return owners;
    }

    /// <summary>Sends others into the neighbours' areas: who stands there is as weak as when he came, or was beaten down since.</summary>
    void Relieve(Player witness)
    {
        long now = witness.NowMilliseconds;
        foreach (var row in areas.Rows)
        {
            var area = areas.Look(row.Id);
            long id = AreaFeature.IdOf(row.Id);
            bool isNeighbours = area.OwnerId != 0 && !HasPlayers(area.OwnerId);
            bool isAttacked = area.TakerId != 0 || strongholds.Look(id).FightEnds > now;
            if (!isNeighbours || isAttacked) continue;

            strongholds.RemoveLords(id, _ => true);
            Defend(witness, row, area.OwnerId, now);
        }
    }

    /// <summary>
    /// The nearest area of the first two levels. An alliance of neighbours has two at most, and leaves some to their guards.
    /// </summary>
    /// <param name="owners">The owners of areas that have changed hands, though nobody was told yet.</param>
    CUnionWarArea? NearestFor(long allianceId, Dictionary<int, long> owners)
    {
        const int mostAreas = 2;
        const int leftToGuards = 10;
        if (neighbours.Of(allianceId).FirstOrDefault() is not { } lord) return null;
        if (areas.Rows.Count(row => OwnerOf(row) == allianceId) >= mostAreas) return null;

        bool areFewGuarded = areas.Rows.Count(row => OwnerOf(row) == 0) <= leftToGuards;
        var home = cities.HomeOf(lord);
        return areas.Rows.Where(CanBeTaken).MinBy(row => AreaFeature.PlaceOf(row).DistanceTo(home));

        bool CanBeTaken(CUnionWarArea row)
        {
            if (row.Level > 2 || areas.Look(row.Id).TakerId != 0) return false;

            long owner = OwnerOf(row);
            return owner == 0 ? !areFewGuarded : owner != allianceId && !HasPlayers(owner);
        }

        long OwnerOf(CUnionWarArea row) => owners.GetValueOrDefault(row.Id, areas.Look(row.Id).OwnerId);
    }
}

sealed record BuildersCome(long Id, Coord Place) : PlayerEvent;
