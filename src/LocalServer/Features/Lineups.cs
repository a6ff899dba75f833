using Game.Config;

namespace LocalServer;

/// <summary>The player's line-ups, and the soldiers in reserve.</summary>
sealed class Lineups
{
    static int MaxCount => (int)MetaConfig.Player_max_march_count;

    public List<Troop> All { get; } = [.. Enumerable.Range(0, MaxCount).Select(_ => new Troop())];

    public IEnumerable<int> Indexes => Enumerable.Range(0, All.Count);

    /// <summary>Number of soldiers who don't belong to any line-up.</summary>
    public long Reserve { get; set; }

    public Troop? Of(long heroId) => All.Find(troop => troop.HeroIds.Contains(heroId));
}

/// <summary>A line-up, with its heroes, soldiers and wounds.</summary>
sealed class Troop
{
    /// <summary>In milliseconds.</summary>
    public const long HealingDuration = 3 * TimeSpan.MillisecondsPerMinute;

    /// <summary>How often the player is updated while a line-up is healing.</summary>
    public const int HealingSteps = 12;

    /// <summary>The first one is the leader.</summary>
    public List<long> HeroIds { get; set; } = [];

    /// <summary>The number of soldiers of each type.</summary>
    public Dictionary<int, long> Soldiers { get; set; } = [];

    /// <summary>Share of its strength that was missing after the last fight.</summary>
    public double Wounds { get; set; }

    /// <summary>When all wounds have healed, in milliseconds.</summary>
    public long HealedAt { get; set; }

    public LineupState State { get; set; } = LineupStateDefender;
    public bool IsAtHome => State == LineupStateDefender;
    public long SoldierCount => Soldiers.Values.Sum();

    /// <summary>Returns the share of its strength that is still missing. Wounds heal at a constant rate.</summary>
    public double WoundsAt(long now) => Wounds * Math.Clamp((HealedAt - now) / (double)HealingDuration, 0, 1);
}

static class LineupSection
{
    extension(Player player)
    {
        public Lineups Lineups => player.Section<Lineups>();

        /// <summary>Returns the line-up that is on this march.</summary>
        public Troop TroopOf(March march) => player.Lineups.All[march.Lineup];
    }
}
