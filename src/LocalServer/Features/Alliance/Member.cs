namespace LocalServer;

sealed class Member
{
    public const int LeaderRank = CUnionClass.Highest;

    /// <summary>Only those who have it can hold a position.</summary>
    public const int OfficialRank = 4;

    public long Id { get; set; }

    /// <summary>From 1 to 5.</summary>
    public int Rank { get; set; } = 1;

    /// <summary>The higher rank for which the member has asked; 0 for none.</summary>
    public int WantedRank { get; set; }

    /// <summary>Was given a lower rank by hand, and doesn't rise from it by himself.</summary>
    public bool IsHeldBack { get; set; }

    /// <summary>In milliseconds, when the member joined.</summary>
    public long Since { get; set; }

    /// <summary>What the member has earned with donations.</summary>
    public long Donated { get; set; }

    /// <summary>In milliseconds, when a neighbour who has stopped coming was last there; 0 for all others.</summary>
    public long AwaySince { get; set; }

    /// <summary>In milliseconds, when a neighbour who was reminded comes; 0 for all others.</summary>
    public long ComesAt { get; set; }

    public int RankRow => CUnionClass.IdOf(Rank);

    /// <summary>A member who has risen by himself meanwhile asks no longer.</summary>
    public bool IsAsking => WantedRank > Rank;
}

/// <summary>Somebody who was a member between two times, in milliseconds.</summary>
sealed record FormerMember(long Id, long Since, long Until);
