namespace LocalServer;

/// <summary>What a line-up on the map is doing.</summary>
enum MarchStage
{
    /// <summary>On the way to what it was sent for.</summary>
    Going,
    Fighting,
    Gathering,

    /// <summary>The line-up camps until it is called.</summary>
    Standing,

    /// <summary>The line-up waits with others who will march together.</summary>
    Rallying,

    /// <summary>The line-up goes and fights with its rally, and nobody can call it.</summary>
    Following,

    /// <summary>The line-up defends somebody else's city until it is called.</summary>
    Reinforcing,

    /// <summary>The line-up stands in a building for which alliances fight, until it is called or beaten.</summary>
    Garrisoned,
    Homeward,
}

/// <summary>What a line-up was sent for.</summary>
sealed record MarchOrder(MarchAct Action, long TargetId, Coord Place)
{
    /// <summary>The radius of the ground that the target occupies, in units.</summary>
    public double Radius { get; init; }

    /// <summary>Given back when it comes to nothing.</summary>
    public List<Amount> Paid { get; init; } = [];

    /// <summary>Whether the line-up stays where it has fought with monsters. After any other fight it goes home.</summary>
    public bool CampsAfterwards { get; init; }

    /// <summary>How long a rally waits for others, in milliseconds; 0 for the shortest time.</summary>
    public int Wait { get; init; }
}

/// <summary>
/// A line-up on the map. What happens next is due at a time, which is saved, so neither a closed program nor a killed server changes it.
/// </summary>
sealed class March
{
    public long Id { get; init; }

    /// <summary>Its place among the line-ups, from 0.</summary>
    public int Lineup { get; init; }

    public required MarchOrder Order { get; set; }
    public required Way Way { get; set; }
    public MarchStage Stage { get; set; }

    /// <summary>When the stage ends by itself, in milliseconds; 0 for never.</summary>
    public long Due { get; set; }

    /// <summary>What it brings home.</summary>
    public List<Amount> Load { get; set; } = [];

    /// <summary>Null unless it fights.</summary>
    public MapBattle? Battle { get; set; }

    /// <summary>Whether the line-up is seen as a part of its rally, not by itself.</summary>
    public bool IsInRally => Stage is MarchStage.Rallying or MarchStage.Following;

    /// <summary>Null unless it gathers.</summary>
    public Gathering? Gathering { get; set; }

    /// <summary>What it had gathered at the same point when it was attacked there.</summary>
    public long GatheredBefore { get; set; }

    public void AddLoad(IEnumerable<Amount> goods) => Load = Amount.Sum([.. Load, .. goods]);
}

/// <summary>A fight that is decided and still to be seen.</summary>
/// <param name="Start">In milliseconds.</param>
/// <param name="Record">What is told about it when it is over.</param>
sealed record MapBattle(long OpponentId, long Start, FightOutcome Outcome, FightRecord? Record, long OwnHealth, long OpponentHealth)
{
    public long End => Start + Outcome.Seconds * 1000;

    /// <summary>What the attackers have taken in it. They may have had more on board.</summary>
    public List<Amount> Spoils { get; set; } = [];

    /// <summary>What both have left at that time.</summary>
    public (long Own, long Opponent) LeftAt(long time)
    {
        double share = Math.Clamp((time - Start) / (double)(End - Start), 0, 1);
        double own = OwnHealth * (1 - share * Outcome.AttackerLoss);
        double opponent = OpponentHealth * (1 - share * Outcome.DefenderLoss);
        return ((long)own, (long)opponent);
    }
}

sealed class Marches
{
    public List<March> All { get; } = [];

    /// <summary>How many there have been.</summary>
    public long Count { get; set; }

    public March? Find(long id) => All.Find(march => march.Id == id);
}

static class MarchSection
{
    extension(Player player)
    {
        public Marches Marches => player.Section<Marches>();
    }

    extension(World world)
    {
        /// <summary>The players' line-ups that are busy in that way with what has that id. Only to look at.</summary>
        public IEnumerable<(Player Player, March March)> MarchesAt(long targetId, MarchStage stage)
        {
            foreach (var player in world.Players)
            {
                foreach (var march in player.Sections.Peek<Marches>().All)
                {
                    if (march.Stage == stage && march.Order.TargetId == targetId)
                        yield return (player, march);
                }
            }
        }
    }
}
