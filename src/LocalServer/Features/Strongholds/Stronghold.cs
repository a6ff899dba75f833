namespace LocalServer;

/// <summary>A building that alliances fight for: who stands in it, and what was done there.</summary>
sealed class Stronghold
{
    /// <summary>Whose troops stand in it; 0 for nobody's.</summary>
    public long AllianceId { get; set; }

    public List<GarrisonLord> Lords { get; set; } = [];

    /// <summary>In milliseconds; 0 or past while nobody fights.</summary>
    public long FightEnds { get; set; }

    /// <summary>The damage that each player or neighbour has done, until somebody clears it.</summary>
    public Dictionary<long, long> Damage { get; set; } = [];

    /// <summary>The damage that each alliance has done, until somebody clears it.</summary>
    public Dictionary<long, long> DamageOfAlliances { get; set; } = [];

    public void ForgetDamage()
    {
        Damage.Clear();
        DamageOfAlliances.Clear();
    }
}

sealed class Strongholds
{
    /// <summary>The buildings by their ids on the map.</summary>
    public Dictionary<long, Stronghold> All { get; } = [];
}

/// <summary>A neighbour who stands in a stronghold.</summary>
/// <param name="Since">In milliseconds.</param>
sealed record GarrisonLord(long Id, long Strength, long Since = 0)
{
    public Coord Place { get; init; } = new();

    /// <param name="loss">The share that was lost.</param>
    public GarrisonLord After(double loss) => this with { Strength = Math.Max(1, (long)(Strength * (1 - loss))) };
}

/// <summary>A player's or a neighbour's line-up in a stronghold.</summary>
/// <param name="TroopId">Its id on the map.</param>
/// <param name="Since">In milliseconds.</param>
/// <param name="Strength">A neighbour's; 0 for a player, whose line-up says it.</param>
sealed record GarrisonTroop(long PersonId, long TroopId, long Since, long Strength)
{
    public Player? Player { get; init; }
    public March? March { get; init; }

    public static GarrisonTroop Of(GarrisonLord lord) => new(lord.Id, MapIds.Garrisons + lord.Id, lord.Since, lord.Strength);

    public static GarrisonTroop Of(Player player, March march) =>
        new(player.Id, march.Id, march.Way.Start, Strength: 0) { Player = player, March = march };
}

/// <summary>Line-ups of one alliance that have come to a stronghold together.</summary>
/// <param name="Lords">Neighbours.</param>
/// <param name="Witness">Hears what becomes of it: one of the players, or somebody who sees neighbours fight.</param>
sealed record WarParty(
    long AllianceId, IReadOnlyList<(Player Player, March March)> Players, IReadOnlyList<GarrisonLord> Lords, Player Witness);

/// <summary>A stronghold as whoever has it describes it now.</summary>
/// <param name="Radius">The radius of the ground that it occupies, in units.</param>
/// <param name="Name">In reports.</param>
sealed record Site(Coord Place, double Radius, LetterArg Name)
{
    /// <summary>Why nobody may go there, or not the one who asks.</summary>
    public ErrCode Refusal { get; init; }

    /// <summary>How many line-ups it holds.</summary>
    public int Room { get; init; } = 5;

    /// <summary>Monsters that defend it; null for none.</summary>
    public NpcTroopInfo? Guards { get; init; }

    /// <summary>Whether everybody may fight for it from behind a shield.</summary>
    public bool LeavesShields { get; init; }

    /// <summary>Whoever turns against people there stands without a shield.</summary>
    public bool EndsShield => !LeavesShields && Guards == null;

    /// <summary>Whether the damage that its defenders do counts like that of the attackers.</summary>
    public bool CountsDefenders { get; init; }

    /// <summary>So many attacks on it fail that only those who have stood in it read of them, not their whole alliance.</summary>
    public bool IsOftenHeld { get; init; }
}

/// <summary>Somebody wants to know which stronghold that is. The feature that has it describes it.</summary>
/// <param name="Time">In milliseconds.</param>
sealed record SeekingSite(long Id, long Time) : PlayerEvent
{
    public Site? Found { get; set; }
}

/// <summary>
/// A fight for a stronghold is over. If the attackers have won, nobody stands in it any more, and <see cref="StrongholdEntered"/> follows.
/// </summary>
/// <param name="AllianceId">The attackers'.</param>
sealed record StrongholdFought(long Id, long AllianceId, FightOutcome Outcome, long Time) : PlayerEvent;

/// <summary>Troops of an alliance have gone into a stronghold.</summary>
sealed record StrongholdEntered(long Id, long AllianceId, long Time) : PlayerEvent
{
    /// <summary>Whether they are the first of their alliance.</summary>
    public bool IsNew { get; init; }
}

/// <summary>The last line-up has left a stronghold by itself, which is nobody's now.</summary>
sealed record StrongholdLeft(long Id, long AllianceId, long Time) : PlayerEvent;

/// <summary>A stronghold's garrison has changed: somebody has come, gone or lost soldiers. It follows what else is said of that.</summary>
sealed record GarrisonChanged(long Id, long Time) : PlayerEvent;

/// <summary>The player's line-up has left a stronghold, called or beaten: the moment to give it what it has earned there.</summary>
sealed record GarrisonReturns(long Id, March March, long Time) : PlayerEvent
{
    public bool IsBeaten { get; init; }
}
