namespace LocalServer;

/// <summary>Who has an area, who is taking it, and how its guards are. Times are in milliseconds.</summary>
sealed class Area
{
    /// <summary>Whose land it is; 0 while its guards have it.</summary>
    public long OwnerId { get; set; }

    public long Since { get; set; }

    /// <summary>The time until which nobody may attack it.</summary>
    public long PeaceUntil { get; set; }

    /// <summary>The alliance that is taking it; 0 for none.</summary>
    public long TakerId { get; set; }

    /// <summary>When it will belong to the alliance that is taking it.</summary>
    public long TakenAt { get; set; }

    /// <summary>How much of their power the guards lacked after the last attack.</summary>
    public int GuardsLost { get; set; }

    /// <summary>When the guards were attacked last.</summary>
    public long HurtAt { get; set; }

    public bool IsGuarded => OwnerId == 0 && TakerId == 0;

    /// <summary>Who is inside: whoever takes it has driven the owner out.</summary>
    public long HolderId => TakerId != 0 ? TakerId : OwnerId;
}

sealed class AreaBook
{
    /// <summary>The areas by their rows. One that is missing still belongs to its guards.</summary>
    public Dictionary<int, Area> Areas { get; } = [];

    /// <summary>The day, as the server counts them, up to which the neighbours have taken and lost areas.</summary>
    public long LivedUntil { get; set; }
}

/// <summary>An area is taken now, or its peace is over. Every player is reminded, so that it happens whoever plays.</summary>
sealed record AreaDue(int Area, long Time) : PlayerEvent;

/// <summary>The player has seen the guards of an area fall.</summary>
sealed record GuardsBeaten(int Area, long Time) : PlayerEvent;

/// <summary>An area has another owner; 0 for its guards. It is raised once, whoever the player may be.</summary>
sealed record AreaChanged(int Area, long Former, long AllianceId, long Time) : PlayerEvent;

/// <summary>The record of an area is made for a player; features add what they know.</summary>
sealed record DescribingArea(int Area, CentralCityInfo Record, IReadOnlyList<GarrisonTroop> Inside) : PlayerEvent;
