using Game.Config;

namespace LocalServer;

/// <summary>The player's line-ups, and the soldiers who wait to join one.</summary>
sealed class Lineups
{
    static int Most => (int)MetaConfig.Player_max_march_count;

    public List<Troop> All { get; } = [.. Enumerable.Range(0, Most).Select(_ => new Troop())];

    public IEnumerable<int> Indexes => Enumerable.Range(0, All.Count);

    /// <summary>Soldiers who belong to no troop.</summary>
    public long Reserve { get; set; }

    public Troop? Of(long heroId) => All.Find(troop => troop.HeroIds.Contains(heroId));
}

/// <summary>One line-up: who leads it, whom they lead, and how it is.</summary>
sealed class Troop
{
    /// <summary>In milliseconds.</summary>
    public const long HealingTime = 3 * TimeSpan.MillisecondsPerMinute;

    /// <summary>How often the player hears how far the healing is.</summary>
    public const int HealingSteps = 12;

    /// <summary>The first one leads.</summary>
    public List<long> HeroIds { get; set; } = [];

    /// <summary>The number of soldiers of each type.</summary>
    public Dictionary<int, long> Soldiers { get; set; } = [];

    /// <summary>The share of its strength that it lacked after its last fight.</summary>
    public double Wounds { get; set; }

    /// <summary>When it has all its strength back, in milliseconds.</summary>
    public long HealedAt { get; set; }

    public LineupState State { get; set; } = LineupStateDefender;
    public bool IsAtHome => State == LineupStateDefender;
    public long SoldierCount => Soldiers.Values.Sum();

    /// <summary>The share of its strength that is still lost. Wounds heal evenly.</summary>
    public double WoundsAt(long now) => Wounds * Math.Clamp((HealedAt - now) / (double)HealingTime, 0, 1);
}

static class LineupSection
{
    extension(Player player)
    {
        public Lineups Lineups => player.Section<Lineups>();

        /// <summary>The line-up that is out with that march.</summary>
        public Troop TroopOf(March march) => player.Lineups.All[march.Lineup];
    }
}
