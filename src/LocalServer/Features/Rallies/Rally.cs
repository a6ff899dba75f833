namespace LocalServer;

/// <summary>Several line-ups that gather at one place, march together and fight as one.</summary>
sealed class Rally
{
    public required long Id { get; init; }
    public required long AllianceId { get; init; }

    /// <summary>
    /// The target, if it is a monster. Of Monster, Victim, Prey and Building one is set; <see cref="RallyTargetFeature"/> makes a
    /// <see cref="RallyTarget"/> of it.
    /// </summary>
    public WildThing? Monster { get; set; }

    /// <summary>The id of the player or neighbour whose city is attacked, or 0.</summary>
    public long Victim { get; set; }

    public RallyPrey? Prey { get; set; }

    public RallyBuilding? Building { get; set; }

    /// <summary>In milliseconds.</summary>
    public required long Begin { get; init; }

    public RallyState State { get; set; } = RallyStateReady;

    /// <summary>When the state ends, in milliseconds.</summary>
    public required long Due { get; set; }

    /// <summary>The way from the place where the rally gathers to its target. It stands at the beginning until it leaves.</summary>
    public required Way Way { get; set; }

    /// <summary>The members, the leader first. Neighbours are listed before they set out.</summary>
    public List<RallyMember> Members { get; set; } = [];

    /// <summary>Null before and after the fight.</summary>
    public MapBattle? Battle { get; set; }

    public long TargetId => Monster?.Id ?? Building?.Id ?? Prey?.Id ?? MapIds.CityOf(Victim);

    public bool IsGathering => State is RallyStateReady or RallyStateWaiting;

    public bool IsFull => Members.Count == TableSet.RallyPlaces;

    /// <summary>When the last member arrives, in milliseconds.</summary>
    public long AllArrive => Members.Max(member => member.Way.End);

    public RallyMember? Find(long personId) => Members.Find(member => member.PersonId == personId);

    public IEnumerable<RallyMember> SetOutBy(long time) => Members.Where(member => member.Way.Start <= time);
}

/// <summary>A player's line-up that gathers somewhere.</summary>
sealed record RallyPrey(long Id, long OwnerId, Coord Place);

/// <param name="Name">A key of the text tables.</param>
sealed record RallyBuilding(long Id, Coord Place, string Name);

/// <param name="TroopId">The id of a player's march. Neighbours have another one for each rally.</param>
/// <param name="Way">The way to the place where the rally gathers.</param>
/// <param name="Strength">What a neighbour brings; 0 for players, whose line-ups say it.</param>
sealed record RallyMember(long PersonId, long TroopId, Way Way, long Strength = 0);

/// <summary>The rallies in which players take part, and what became of the last ones.</summary>
sealed class Rallies
{
    const int MostRecords = 20;

    /// <summary>In milliseconds; longer than a rally of neighbours takes.</summary>
    const long RememberedFor = TimeSpan.MillisecondsPerHour;

    public Dictionary<long, Rally> Running { get; } = [];

    /// <summary>The last rallies of each alliance, the newest first.</summary>
    public Dictionary<long, List<RallyHistoryEntity>> History { get; } = [];

    /// <summary>How many rallies players have started.</summary>
    public long Count { get; set; }

    /// <summary>The neighbours' rallies that players have seen to their end, and when that was.</summary>
    public Dictionary<long, long> Over { get; } = [];

    /// <summary>Notes that the rally is over. One that neighbours had planned would else go on by the clock.</summary>
    public void Close(Rally rally, long time)
    {
        Over.RemoveWhere((_, ended) => ended < time - RememberedFor);
        Over[rally.Id] = time;
    }

    public void Remember(long allianceId, RallyHistoryEntity record)
    {
        var records = History.GetOrAdd(allianceId);
        records.Insert(0, record);
        if (records.Count > MostRecords) records.RemoveAt(MostRecords);
    }
}

/// <summary>What a player has won in rallies today.</summary>
sealed class RallyGains
{
    public long Day { get; set; }
    public int Paid { get; set; }

    /// <summary>How many rallies the player has ever won.</summary>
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

/// <summary>The state of a rally ends.</summary>
sealed record RallyDue(long Id) : PlayerEvent;

/// <summary>All places of a rally are taken, and the last one should be there now.</summary>
sealed record RallyComplete(long Id) : PlayerEvent;

/// <summary>The player's rally has fought, or has found nobody to fight.</summary>
sealed record RallyFought(int Times = 1) : PlayerEvent;

/// <summary>The player's rally has won.</summary>
sealed record RallyWon(long RallyId) : PlayerEvent;
