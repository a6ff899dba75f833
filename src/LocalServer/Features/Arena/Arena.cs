using Game.Config;

namespace LocalServer;

/// <summary>A player's state in one season of the arena. Keys, tickets and medals are assets, and are kept after it.</summary>
sealed class Arena
{
    /// <summary>Number of the season; -1 before the player's first.</summary>
    public int Season { get; init; } = -1;

    public int Score { get; set; }
    public int BestScore { get; set; }

    /// <summary>Whether the player has attacked anyone in this season. If so, every rank earns a reward, even without points.</summary>
    public bool HasFought { get; set; }

    /// <summary>How many of today's free fights have been used.</summary>
    public int FreeFightsUsed { get; set; }

    /// <summary>Rows of the point rewards that have been claimed.</summary>
    public List<int> Claimed { get; } = [];

    /// <summary>How many the player has bought of each item.</summary>
    public Dictionary<int, int> Bought { get; } = [];

    /// <summary>The latest fights, in chronological order.</summary>
    public List<ArenaBattleRecord> Records { get; } = [];

    /// <summary>Opponents on whom the player has taken revenge since last losing to them.</summary>
    public Dictionary<long, bool> Revenge { get; } = [];

    /// <summary>The three opponents on offer: a weaker, a stronger and an unknown one.</summary>
    public List<ArenaChallenger> Offer { get; set; } = [];

    /// <summary>When the opponents were offered, in milliseconds.</summary>
    public long OfferedAt { get; set; }

    /// <summary>The fight that has been paid for but not reported yet.</summary>
    public ArenaFight? Running { get; set; }

    /// <summary>Changes the points, which never drop below 0, and returns the actual change.</summary>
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
    /// <summary>Whether it used one of the day's free fights rather than a ticket.</summary>
    public bool WasFree { get; set; }

    /// <summary>Whether the battle itself has begun.</summary>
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
