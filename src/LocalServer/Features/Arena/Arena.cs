using Game.Config;

namespace LocalServer;

/// <summary>A player's season in the arena. Keys, tickets and medals are assets, and outlast it.</summary>
sealed class Arena
{
    /// <summary>The number of the season; -1 before the player's first.</summary>
    public int Season { get; init; } = -1;

    public int Score { get; set; }
    public int BestScore { get; set; }

    /// <summary>Whether the player has come to a fight of the season: then all places bring prizes, even without points.</summary>
    public bool HasFought { get; set; }

    /// <summary>How many of today's free fights are gone.</summary>
    public int FreeFightsUsed { get; set; }

    /// <summary>The rows of the point rewards that were claimed.</summary>
    public List<int> Claimed { get; } = [];

    /// <summary>How many of each good were bought.</summary>
    public Dictionary<int, int> Bought { get; } = [];

    /// <summary>The last fights, in the order in which they were fought.</summary>
    public List<ArenaBattleRecord> Records { get; } = [];

    /// <summary>Whom the player has paid back since the last defeat by them.</summary>
    public Dictionary<long, bool> Revenge { get; } = [];

    /// <summary>The three on offer: a weaker one, a stronger one and one whom nobody knows.</summary>
    public List<ArenaChallenger> Offer { get; set; } = [];

    /// <summary>In milliseconds.</summary>
    public long OfferedAt { get; set; }

    /// <summary>The fight that was paid for and hasn't been reported.</summary>
    public ArenaFight? Running { get; set; }

    /// <summary>Never below 0. Returns by how much it has really changed.</summary>
    public int AddScore(int change)
    {
        int before = Score;
        Score = Math.Max(0, Score + change);
        BestScore = Math.Max(BestScore, Score);
        return Score - before;
    }

    public void Enter(ArenaBattleRecord record)
    {
        Records.Add(record);
        if (Records.Count > (int)MetaConfig.Arena_Battle_Record_Limit) Records.RemoveAt(0);
    }
}

/// <param name="Kind">Null for a revenge.</param>
sealed record ArenaFight(long Opponent, ArenaChallengerTp? Kind)
{
    /// <summary>One of the day's free fights, not a ticket.</summary>
    public bool WasFree { get; set; }

    /// <summary>The armies have met. Before that the player is still arranging his own.</summary>
    public bool HasBegun { get; set; }

    public bool IsAgainst(ArenaFight other) => (Opponent, Kind) == (other.Opponent, other.Kind);
}

static class ArenaSection
{
    public const string Key = "Unlock_Arena";

    extension(Player player)
    {
        public Arena Arena => player.Section<Arena>();

        public bool IsInArena => player.Arena.Season >= 0;
    }
}
