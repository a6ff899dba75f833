namespace LocalServer;

/// <summary>Several line-ups that gather at one place, march together and fight as one.</summary>
sealed class Rally
{
    public const int Places = 5;

    public required long Id { get; init; }
    public required long AllianceId { get; init; }

    /// <summary>Null when it goes against a city or a building.</summary>
    public WildThing? Monster { get; init; }

    /// <summary>Whose city it goes against, or 0.</summary>
    public long Victim { get; init; }

    /// <summary>The building that it goes for, or null.</summary>
    public RallyBuilding? Building { get; init; }

    /// <summary>In milliseconds.</summary>
    public required long Begin { get; init; }

    public RallyState State { get; set; } = RallyState.RallyStateReady;

    /// <summary>When the state ends, in milliseconds.</summary>
    public required long Due { get; set; }

    /// <summary>From the place where it gathers to its target. Before it leaves it stands at the former.</summary>
    public required Way Way { get; set; }

    /// <summary>The leader first. Neighbours are listed before they set out.</summary>
    public List<RallyMember> Members { get; set; } = [];

    /// <summary>Null before and after the fight.</summary>
    public MapBattle? Battle { get; set; }

    public long TargetId => Monster?.Id ?? Building?.Id ?? MapIds.CityOf(Victim);
    public bool IsGathering => State is RallyState.RallyStateReady or RallyState.RallyStateWaiting;

    public RallyMember? Find(long personId) => Members.Find(member => member.PersonId == personId);

    public IEnumerable<RallyMember> SetOutBy(long time) => Members.Where(member => member.Way.Start <= time);
}

/// <param name="Name">A key of the text tables.</param>
sealed record RallyBuilding(long Id, Coord Place, string Name);

/// <param name="TroopId">Of a player's march; neighbours have one for each rally.</param>
/// <param name="Way">To the place where the rally gathers.</param>
/// <param name="Strength">What a neighbour brings; 0 for players, whose line-ups say it.</param>
sealed record RallyMember(long PersonId, long TroopId, Way Way, long Strength = 0);

/// <summary>The rallies in which players take part, and what became of the last ones.</summary>
sealed class Rallies
{
    const int MostRecords = 20;

    public Dictionary<long, Rally> Running { get; } = [];

    /// <summary>By alliance, the last one first.</summary>
    public Dictionary<long, List<RallyHistoryEntity>> History { get; } = [];

    /// <summary>How many players have started.</summary>
    public long Count { get; set; }

    public void Remember(long allianceId, RallyHistoryEntity record)
    {
        if (!History.TryGetValue(allianceId, out var records)) History[allianceId] = records = [];
        records.Insert(0, record);
        if (records.Count > MostRecords) records.RemoveAt(MostRecords);
    }
}

/// <summary>What a player has won in rallies today.</summary>
sealed class RallyGains
{
    public long Day { get; set; }
    public int Paid { get; set; }

    /// <summary>All rallies ever won.</summary>
    public int Won { get; set; }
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

/// <summary>The player's rally has won.</summary>
sealed record RallyWon(long RallyId) : PlayerEvent;
