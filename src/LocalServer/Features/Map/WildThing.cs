namespace LocalServer;

/// <summary>A monster or a resource point.</summary>
/// <param name="Row">A row of <see cref="CR8NpcTroopClass"/> or <see cref="CR8Gather"/>.</param>
/// <param name="Deadline">When it disappears, in milliseconds.</param>
sealed record WildThing(long Id, Coord Place, int Row, int Level, long Deadline)
{
    /// <summary>Who is fighting it or gathering there; null for nobody.</summary>
    public WildVisitor? Visitor { get; init; }

    /// <summary>How much has been gathered at a resource point.</summary>
    public long Taken { get; init; }

    /// <summary>How much power a guard had lost after the last attack.</summary>
    public int Lost { get; init; }

    /// <summary>When a guard was last attacked, in milliseconds.</summary>
    public long HurtAt { get; init; }

    /// <summary>
    /// Returns a copy that this line-up is attacking or gathering from. It doesn't disappear before the line-up has finished.
    /// </summary>
    /// <param name="until">In milliseconds.</param>
    public WildThing Visited(Player player, March march, long until) =>
        this with { Visitor = new(player.Id, march.Id), Deadline = Math.Max(Deadline, until + 1000) };

    public bool IsPoint => MapIds.IsIn(MapIds.Points, Id);
    public MapUnitType Type => IsPoint ? MapUnitNpcGatherable : MapUnitNpcTroop;
}

sealed record WildVisitor(long PlayerId, long MarchId);

/// <summary>The monsters and resource points that are saved. All others are derived from the time.</summary>
sealed class Wilds
{
    /// <summary>Those that haven't been beaten or used up, by their ids on the map.</summary>
    public Dictionary<long, WildThing> Kept { get; } = [];

    /// <summary>For each one that was beaten or used up, when it would have disappeared, in milliseconds.</summary>
    public Dictionary<long, long> Gone { get; } = [];

    /// <summary>Total number of monsters that were placed for players.</summary>
    public long Placed { get; set; }

    /// <summary>Removes the entries of everything that disappeared at least a day before the given time.</summary>
    /// <param name="moment">
    /// In milliseconds. When the server catches up after a downtime, this is the time of the event that it handles, not the clock's.
    /// </param>
    public void RemoveExpired(long moment)
    {
        long past = moment - (long)TimeSpan.FromDays(1).TotalMilliseconds;
        Gone.RemoveWhere((_, deadline) => deadline <= past);
        Kept.RemoveWhere((_, thing) => thing.Deadline <= past);
    }
}
