namespace LocalServer;

/// <summary>Several line-ups that meet at one place, march together and fight as one.</summary>
sealed class Rally
{
    public required long Id { get; init; }
    public required long AllianceId { get; init; }

    /// <summary>
    /// The target, if it is a monster. Only one of Monster, Victim, Prey and Building is set. <see cref="RallyTargetFeature"/> creates a
    /// <see cref="RallyTarget"/> from it.
    /// </summary>
    public WildThing? Monster { get; set; }

    /// <summary>The player or neighbour whose city is attacked; 0 if the target isn't a city.</summary>
    public long Victim { get; set; }

    public RallyPrey? Prey { get; set; }

    public RallyBuilding? Building { get; set; }

    /// <summary>In milliseconds.</summary>
    public required long Begin { get; init; }

    public RallyState State { get; set; } = RallyStateReady;

    /// <summary>When the next step is due at the latest, in milliseconds.</summary>
    public required long Due { get; set; }

    /// <summary>The way from the meeting point to the target. Until the rally sets out, both ends are the meeting point.</summary>
    public required Way Way { get; set; }

    /// <summary>The members, starting with the leader. Neighbours are listed before they set out.</summary>
    public List<RallyMember> Members { get; set; } = [];

    /// <summary>Null until the fight begins, and in rallies of only neighbours.</summary>
    public MapBattle? Battle { get; set; }

    public long TargetId => Monster?.Id ?? Building?.Id ?? Prey?.Id ?? MapIds.CityOf(Victim);

    public bool IsGathering => State is RallyStateReady or RallyStateWaiting;

    public bool IsFull => Members.Count == TableSet.MaxRallyLineups;

    /// <summary>When the last member arrives, in milliseconds.</summary>
    public long LastArrival => Members.Max(member => member.Way.End);

    public RallyMember? Find(long personId) => Members.Find(member => member.PersonId == personId);

    public IEnumerable<RallyMember> DepartedBy(long time) => Members.Where(member => member.Way.Start <= time);
}

/// <summary>A line-up that is the target of a rally.</summary>
sealed record RallyPrey(long Id, long OwnerId, Coord Place);

/// <param name="Name">A key in the text tables.</param>
sealed record RallyBuilding(long Id, Coord Place, string Name);

/// <param name="TroopId">Id on the map of the line-up.</param>
/// <param name="Way">The way to the meeting point.</param>
/// <param name="Strength">Strength of a neighbour; 0 for players, for whom it follows from their line-up.</param>
sealed record RallyMember(long PersonId, long TroopId, Way Way, long Strength = 0);

/// <summary>The rallies in which players take part, and the results of the latest ones.</summary>
sealed class Rallies
{
    const int MaxRecords = 20;

    /// <summary>In milliseconds: minimum time that <see cref="Over"/> keeps a rally. Neighbours' rallies are listed for less.</summary>
    const long ClosedRallyLifetime = TimeSpan.MillisecondsPerHour;

    public Dictionary<long, Rally> Running { get; } = [];

    /// <summary>The latest fights of rallies with players, by alliance, newest first.</summary>
    public Dictionary<long, List<RallyHistoryEntity>> History { get; } = [];

    /// <summary>Number of rallies that players have started.</summary>
    public long Count { get; set; }

    /// <summary>Rallies that have ended with players in them, and when.</summary>
    public Dictionary<long, long> Over { get; } = [];

    /// <summary>Records that a rally is over. Otherwise, one that neighbours had planned would continue by the clock.</summary>
    public void Close(Rally rally, long time)
    {
        Over.RemoveWhere((_, ended) => ended < time - ClosedRallyLifetime);
        Over[rally.Id] = time;
    }

    public void AddRecord(long allianceId, RallyHistoryEntity record)
    {
        var records = History.GetOrAdd(allianceId);
        records.Insert(0, record);
        if (records.Count > MaxRecords) records.RemoveAt(MaxRecords);
    }
}

/// <summary>How many rallies the player was rewarded for on <see cref="Day"/>, and their total number of victories.</summary>
sealed class RallyGains
{
    public long Day { get; set; }
    public int Paid { get; set; }

    /// <summary>Total number of rallies that the player has won against monsters, except guards.</summary>
    public int Won { get; set; }

    public int PaidOn(long day) => Day == day ? Paid : 0;
}

static class RallySection
{
    extension(Player player)
    {
        public RallyGains RallyGains => player.Section<RallyGains>();
    }
}

/// <summary>The next step of a rally is due.</summary>
sealed record RallyDue(long Id) : PlayerEvent;

/// <summary>All places in a rally are taken, and the last member should have arrived.</summary>
sealed record RallyComplete(long Id) : PlayerEvent;

/// <summary>The player's rally has fought, or has entered a building without a fight.</summary>
sealed record RallyFought(int Times = 1) : PlayerEvent;

/// <summary>The player's rally has won.</summary>
sealed record RallyWon(long RallyId) : PlayerEvent;
