namespace LocalServer;

/// <summary>
/// Simulates which areas neighbours take from each other and from the guards. This is done when a player logs in, and at midnight for those
/// who are online. The areas of players are left alone.
/// </summary>
sealed class NeighbourWarCourseFeature(
    World world, AllianceBookFeature book, NeighbourFeature neighbours, CityFeature cities, StrongholdFeature strongholds,
    AreaFeature areas, NeighbourWarFeature wars)
{
    /// <summary>Share of alliances that try to take an area on any day.</summary>
    const double AttackShare = .25;

    /// <summary>In days: the longest period that is simulated. Anything earlier is skipped.</summary>
    const int MaxAbsence = 30;

    const long Day = TimeSpan.MillisecondsPerDay;

    public void OnLoggedIn(Player witness, LoggedIn _) => Simulate(witness);

    public void OnDayBegun(Player witness, DayOfWarBegun _)
    {
        if (witness.Session != null) Simulate(witness);
    }

    /// <summary>Simulates what neighbours have taken since the last time.</summary>
    void Simulate(Player witness)
    {
        witness.Schedule(new DayOfWarBegun(), witness.EndOfDay);
        long today = witness.Day;
        long from = world.Alliances.Peek<AreaBook>().LivedUntil;
        if (from == today) return;

        world.Alliances.Get<AreaBook>().LivedUntil = today;

        // Date the changes from yesterday, so that players can attack these areas immediately.
        long time = (today - 1) * Day;
        foreach (var (area, owner) in TakenBetween(from, today))
        {
            if (areas.Peek(area).OwnerId == owner) continue;

            strongholds.SendAllHome(AreaFeature.IdOf(area), time);
            areas.SetOwner(witness, area, owner, time);
        }

        // Use midnight, so that the result is the same in the morning, whether or not the game was running.
        ReplaceGarrisons(witness, today * Day);
    }

    /// <summary>Returns the areas that have changed hands, with their owners at the end.</summary>
    /// <param name="from">Day of the last simulation; 0 if there hasn't been any.</param>
    Dictionary<int, long> TakenBetween(long from, long today)
    {
        var cards = book.AlliancesWithoutPlayers.ToArray();
        Dictionary<int, long> owners = [];
        for (long day = Math.Max(from, today - MaxAbsence) + 1; day <= today; day++)
        {
            // Regardless of the random numbers, the first player should find some areas already taken.
            bool isFirstLook = from == 0 && day == today;
            foreach (var card in cards)
            {
                bool attacks = isFirstLook ? card.Id % 2 != 0 : FixedDice.Roll("area", card.Id, day) <= AttackShare;
                if (attacks && NearestFor(card.Id, owners) is { } row) owners[row.Id] = card.Id;
            }
        }

        return owners;
    }

    /// <summary>
    /// Returns the nearest area of the first two levels that an alliance can take; null if there is none. An alliance that has two areas
    /// takes no more, and some are left to their guards.
    /// </summary>
    /// <param name="owners">New owners of areas that have changed hands in this simulation, but haven't been announced yet.</param>
    CUnionWarArea? NearestFor(long allianceId, Dictionary<int, long> owners)
    {
        const int maxAreas = 2;
        const int leftToGuards = 10;
        if (neighbours.Of(allianceId).FirstOrDefault() is not { } lord) return null;
        if (areas.Rows.Count(row => OwnerOf(row) == allianceId) >= maxAreas) return null;

        bool areFewGuarded = areas.Rows.Count(row => OwnerOf(row) == 0) <= leftToGuards;
        var home = cities.HomeOf(lord);
        return areas.Rows.Where(CanBeTaken).MinBy(row => AreaFeature.PositionOf(row).DistanceTo(home));

        bool CanBeTaken(CUnionWarArea row)
        {
            if (row.Level > 2 || areas.Peek(row.Id).TakerId != 0) return false;

            long owner = OwnerOf(row);
            return owner == 0 ? !areFewGuarded : owner != allianceId && !book.HasPlayers(owner);
        }

        long OwnerOf(CUnionWarArea row) => owners.GetValueOrDefault(row.Id, areas.Peek(row.Id).OwnerId);
    }

    /// <summary>
    /// Replaces the neighbours inside their own areas. Their strength doesn't grow while they are there, and fights may have reduced it.
    /// </summary>
    void ReplaceGarrisons(Player witness, long time)
    {
        foreach (var row in areas.Rows)
        {
            var area = areas.Peek(row.Id);
            long id = AreaFeature.IdOf(row.Id);
            bool isNeighbours = area.OwnerId != 0 && !book.HasPlayers(area.OwnerId);
            bool isAttacked = area.TakerId != 0 || strongholds.Peek(id).FightEnds > world.Moment;
            if (!isNeighbours || isAttacked) continue;

            strongholds.RemoveLords(id, _ => true);
            wars.Defend(witness, row, area.OwnerId, time);
        }
    }
}

/// <summary>It is midnight, and the player was online during the day before.</summary>
sealed record DayOfWarBegun : PlayerEvent;
