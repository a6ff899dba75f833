namespace LocalServer;

/// <summary>A monster or a resource point.</summary>
/// <param name="Row">A row of <see cref="CR8NpcTroopClass"/> or <see cref="CR8Gather"/>.</param>
/// <param name="Deadline">When it leaves, in milliseconds.</param>
sealed record WildThing(long Id, Coord Place, int Row, int Level, long Deadline)
{
    /// <summary>Who fights with it or gathers there.</summary>
    public WildVisitor? Visitor { get; init; }

    /// <summary>How much was gathered at a resource point.</summary>
    public long Taken { get; init; }

    /// <summary>How much of its power a guard lacked after the last attack.</summary>
    public int Lost { get; init; }

    /// <summary>When a guard was attacked last, in milliseconds.</summary>
    public long HurtAt { get; init; }

    /// <summary>The same thing while a line-up is busy with it. It doesn't leave before the line-up is done.</summary>
    /// <param name="until">In milliseconds.</param>
    public WildThing Visited(Player player, March march, long until) =>
        this with { Visitor = new(player.Id, march.Id), Deadline = Math.Max(Deadline, until + 1000) };

    public bool IsPoint => MapIds.IsIn(MapIds.Points, Id);
    public MapUnitType Type => IsPoint ? MapUnitNpcGatherable : MapUnitNpcTroop;
}

sealed record WildVisitor(long PlayerId, long MarchId);

/// <summary>What players have done to the wild things; all else about these follows from the time.</summary>
sealed class Wilds
{
    /// <summary>The things that stay longer than they would by themselves, and those that were placed for somebody.</summary>
    public Dictionary<long, WildThing> Kept { get; } = [];

    /// <summary>When each that was beaten or used up would have left, in milliseconds.</summary>
    public Dictionary<long, long> Gone { get; } = [];

    /// <summary>How many monsters were ever placed for somebody.</summary>
    public long Placed { get; set; }

    /// <summary>Drops the entries of all that left a day or more before the given moment.</summary>
    /// <param name="moment">
    /// In milliseconds. When a server that was down catches up, this is the time of the event that it handles, not the clock's.
    /// </param>
    public void Forget(long moment)
    {
        long past = moment - (long)TimeSpan.FromDays(1).TotalMilliseconds;
        Gone.RemoveWhere((_, deadline) => deadline <= past);
        Kept.RemoveWhere((_, thing) => thing.Deadline <= past);
    }
}
