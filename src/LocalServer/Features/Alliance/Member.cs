namespace LocalServer;

sealed class Member
{
    public const int LeaderRank = CUnionClass.Highest;

    /// <summary>Only members of this rank can hold a position.</summary>
    public const int OfficialRank = 4;

    public long Id { get; set; }

    /// <summary>From 1 to 5.</summary>
    public int Rank { get; set; } = 1;

    /// <summary>The rank that the member has asked for; 0 for none.</summary>
    public int WantedRank { get; set; }

    /// <summary>True if the member was demoted by hand, which rules out automatic promotion.</summary>
    public bool IsHeldBack { get; set; }

    /// <summary>When the member joined, in milliseconds; 0 for neighbours who have always been members.</summary>
    public long Since { get; set; }

    /// <summary>The contribution that the member has earned with donations and the tasks of mobilizations.</summary>
    public long Donated { get; set; }

    /// <summary>
    /// For a neighbour who had stopped playing, when they were last online before the latest reminder, if any, in milliseconds; 0 for
    /// everyone else.
    /// </summary>
    public long AwaySince { get; set; }

    /// <summary>For a neighbour who was reminded, when they come online, in milliseconds; 0 for everyone else.</summary>
    public long ComesAt { get; set; }

    public int RankRow => CUnionClass.IdOf(Rank);

    /// <summary>Whether the member has asked for a higher rank than their current one.</summary>
    public bool HasRankRequest => WantedRank > Rank;
}

/// <summary>A person who was a member between two times, in milliseconds.</summary>
sealed record FormerMember(long Id, long Since, long Until);
