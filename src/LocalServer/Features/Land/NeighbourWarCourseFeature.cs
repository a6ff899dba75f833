namespace LocalServer;

/// <summary>
/// The areas that neighbours take from each other and from their guards. It is worked out when somebody comes, and at midnight for those
/// who are there. It leaves the areas of players alone.
/// </summary>
sealed class NeighbourWarCourseFeature(
    World world, AllianceBookFeature book, NeighbourFeature neighbours, CityFeature cities, StrongholdFeature strongholds,
    AreaFeature areas, NeighbourWarFeature wars)
{
    /// <summary>The share of alliances that try to take an area on a day.</summary>
    const double ShareWhoAttack = .25;

    /// <summary>In days. What neighbours would have taken before is left out.</summary>
    const int LongestAbsence = 30;

    const long Day = TimeSpan.MillisecondsPerDay;

    public void OnLoggedIn(Player witness, LoggedIn _) => GoOn(witness);

    public void OnDayBegun(Player witness, DayOfWarBegun _)
    {
        if (witness.Session != null) GoOn(witness);
    }

    /// <summary>What neighbours have taken since somebody looked last.</summary>
    void GoOn(Player witness)
    {
        witness.Schedule(new DayOfWarBegun(), witness.EndOfDay);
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

        // As of midnight: then the stores hold the same in the morning, whether the game was open or not.
        Relieve(witness, today * Day);
    }

    /// <summary>The areas that have changed hands, and who has them at the end.</summary>
    /// <param name="from">The day of the last look; 0 when nobody has ever looked.</param>
    Dictionary<int, long> TakenBetween(long from, long today)
    {
        var cards = book.OfNeighboursAlone.ToArray();
        Dictionary<int, long> owners = [];
        for (long day = Math.Max(from, today - LongestAbsence) + 1; day <= today; day++)
        {
            // However the dice have fallen, the first player finds some areas taken.
            bool isFirstLook = from == 0 && day == today;
            foreach (var card in cards)
            {
                bool attacks = isFirstLook ? card.Id % 2 != 0 : FixedDice.Roll("area", card.Id, day) <= ShareWhoAttack;
                if (attacks && NearestFor(card.Id, owners) is { } row) owners[row.Id] = card.Id;
            }
        }

        return owners;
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
            return owner == 0 ? !areFewGuarded : owner != allianceId && !book.HasPlayers(owner);
        }

        long OwnerOf(CUnionWarArea row) => owners.GetValueOrDefault(row.Id, areas.Look(row.Id).OwnerId);
    }

    /// <summary>Sends others into the neighbours' areas: those there are as weak as when they came, or were beaten down since.</summary>
    void Relieve(Player witness, long time)
    {
        foreach (var row in areas.Rows)
        {
            var area = areas.Look(row.Id);
            long id = AreaFeature.IdOf(row.Id);
            bool isNeighbours = area.OwnerId != 0 && !book.HasPlayers(area.OwnerId);
            bool isAttacked = area.TakerId != 0 || strongholds.Look(id).FightEnds > world.Moment;
            if (!isNeighbours || isAttacked) continue;

            strongholds.RemoveLords(id, _ => true);
            wars.Defend(witness, row, area.OwnerId, time);
        }
    }
}

/// <summary>Midnight, for somebody who was there the day before.</summary>
sealed record DayOfWarBegun : PlayerEvent;
