namespace LocalServer;

/// <summary>What a line-up on the map is doing.</summary>
enum MarchStage
{
    /// <summary>On the way to its target, or waiting there until it can begin.</summary>
    Going,
    Fighting,
    Gathering,

    /// <summary>The line-up is camping.</summary>
    Standing,

    /// <summary>The line-up is waiting for the others in its rally.</summary>
    Rallying,

    /// <summary>The line-up is marching and fighting with its rally, and can't be recalled.</summary>
    Following,

    /// <summary>The line-up is defending another player's city.</summary>
    Reinforcing,

    /// <summary>The line-up is in a building that alliances fight over.</summary>
    Garrisoned,
    Homeward,
}

/// <summary>What a line-up was sent to do.</summary>
sealed record MarchOrder(MarchAct Action, long TargetId, Coord Place)
{
    /// <summary>Radius of the ground that the target occupies, in units.</summary>
    public double Radius { get; init; }

    /// <summary>The price of the order. It is refunded if the order isn't carried out.</summary>
    public List<Amount> Paid { get; init; } = [];

    /// <summary>Whether the line-up camps after attacking a monster on its own, instead of going home.</summary>
    public bool CampsAfterwards { get; init; }

    /// <summary>How long a rally waits for others, in milliseconds; 0 for the shortest time.</summary>
    public int Wait { get; init; }
}

/// <summary>
/// A line-up on the map. The time of its next step is saved, so it isn't affected by closing the client or killing the server.
/// </summary>
sealed class March
{
    public long Id { get; init; }

    /// <summary>Index of the line-up.</summary>
    public int Lineup { get; init; }

    public required MarchOrder Order { get; set; }
    public required Way Way { get; set; }
    public MarchStage Stage { get; set; }

    /// <summary>When the next step is due, in milliseconds; 0 if none is scheduled.</summary>
    public long Due { get; set; }

    /// <summary>What it is carrying home.</summary>
    public List<Amount> Load { get; set; } = [];

    /// <summary>Null if it isn't attacking anything on its own.</summary>
    public MapBattle? Battle { get; set; }

    /// <summary>Whether the line-up is shown as part of its rally instead of on its own.</summary>
    public bool IsInRally => Stage is MarchStage.Rallying or MarchStage.Following;

    /// <summary>Null if it isn't gathering at a resource point.</summary>
    public Gathering? Gathering { get; set; }

    /// <summary>What it had already gathered at the same point when it was attacked there.</summary>
    public long GatheredBefore { get; set; }

    public void AddLoad(IEnumerable<Amount> goods) => Load = Amount.Sum([.. Load, .. goods]);
}

/// <summary>A fight that has been decided, but may still be shown.</summary>
/// <param name="Start">In milliseconds.</param>
/// <param name="Record">Both sides and their losses; null if the fight began in an earlier version, without reports.</param>
sealed record MapBattle(long OpponentId, long Start, FightOutcome Outcome, FightRecord? Record, long OwnHealth, long OpponentHealth)
{
    public long End => Start + Outcome.Seconds * 1000;

    /// <summary>What the attackers have taken in this fight. They may be carrying more.</summary>
    public List<Amount> Spoils { get; set; } = [];

    /// <summary>Returns the remaining health of both sides at the given time.</summary>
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

    /// <summary>Number of marches so far.</summary>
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
        /// <summary>Returns the players' line-ups that are in this stage at this target. For reading only.</summary>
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
