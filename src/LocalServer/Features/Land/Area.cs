namespace LocalServer;

/// <summary>The owner of an area, the alliance that is taking it, and the state of its guards. Times are in milliseconds.</summary>
sealed class Area
{
    /// <summary>The alliance that owns the area; 0 while it belongs to its guards.</summary>
    public long OwnerId { get; set; }

    public long Since { get; set; }

    /// <summary>The time until which the area can't be attacked.</summary>
    public long PeaceUntil { get; set; }

    /// <summary>The alliance that is taking the area; 0 for none.</summary>
    public long TakerId { get; set; }

    /// <summary>When it will belong to the alliance that is taking it.</summary>
    public long TakenAt { get; set; }

    /// <summary>How much power the guards had lost after the last attack.</summary>
    public int GuardsLost { get; set; }

    /// <summary>When the guards were last attacked.</summary>
    public long HurtAt { get; set; }

    public bool IsGuarded => OwnerId == 0 && TakerId == 0;

    /// <summary>The alliance that holds the building: the one that is taking the area, or else its owner; 0 for the guards.</summary>
    public long HolderId => TakerId != 0 ? TakerId : OwnerId;
}

sealed class AreaBook
{
    /// <summary>Areas by row. Missing ones still belong to their guards.</summary>
    public Dictionary<int, Area> Areas { get; } = [];

    /// <summary>The server day up to which the neighbours' wars over areas have been simulated.</summary>
    public long LivedUntil { get; set; }
}

/// <summary>An area may get a new owner now, or its peace may end. This is scheduled for every player.</summary>
sealed record AreaDue(int Area, long Time) : PlayerEvent;

/// <summary>The guards of an area have been beaten.</summary>
sealed record GuardsBeaten(int Area, long Time) : PlayerEvent;

/// <summary>An area has another owner; 0 stands for its guards. This is raised once, for any one player.</summary>
sealed record AreaChanged(int Area, long Former, long AllianceId, long Time) : PlayerEvent;

/// <summary>The record of an area is being built for a player. Features add their own data.</summary>
sealed record DescribingArea(int Area, CentralCityInfo Record, IReadOnlyList<GarrisonTroop> Inside) : PlayerEvent;
