namespace LocalServer;

/// <summary>A building that alliances fight over: the neighbours in it, and the damage that was done there.</summary>
sealed class Stronghold
{
    /// <summary>
    /// The alliance whose troops are in it. If it is empty, this may be out of date: use <see cref="StrongholdFeature.HolderOf"/>.
    /// </summary>
    public long AllianceId { get; set; }

    public List<GarrisonLord> Lords { get; set; } = [];

    /// <summary>In milliseconds: until this time, players' line-ups that arrive have to wait outside.</summary>
    public long FightEnds { get; set; }

    /// <summary>The damage that each player or neighbour has done since <see cref="ResetDamage"/> was last called.</summary>
    public Dictionary<long, long> Damage { get; set; } = [];

    /// <summary>The damage that each alliance has done since then.</summary>
    public Dictionary<long, long> DamageOfAlliances { get; set; } = [];

    public void ResetDamage()
    {
        Damage.Clear();
        DamageOfAlliances.Clear();
    }
}

sealed class Strongholds
{
    /// <summary>The buildings, by their ids on the map.</summary>
    public Dictionary<long, Stronghold> All { get; } = [];
}

/// <summary>A neighbour in a stronghold, or in an army that attacks one.</summary>
/// <param name="Since">When the neighbour entered it, in milliseconds.</param>
sealed record GarrisonLord(long Id, long Strength, long Since = 0)
{
    public Coord Place { get; init; } = new();

    /// <param name="loss">The share that was lost.</param>
    public GarrisonLord WithLosses(double loss) => this with { Strength = Math.Max(1, (long)(Strength * (1 - loss))) };
}

/// <summary>A player's or a neighbour's line-up in a stronghold.</summary>
/// <param name="TroopId">Its id on the map.</param>
/// <param name="Since">In milliseconds.</param>
/// <param name="Strength">Strength of a neighbour; 0 for players, for whom it follows from their line-up.</param>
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
/// <param name="Witness">The player for whom the events that follow are raised: one of the attackers, or any player if only neighbours
/// attack.</param>
sealed record WarParty(
    long AllianceId, IReadOnlyList<(Player Player, March March)> Players, IReadOnlyList<GarrisonLord> Lords, Player Witness);

/// <summary>A stronghold's current description, as given by the feature to which it belongs.</summary>
/// <param name="Radius">The radius of the ground that it occupies, in units.</param>
/// <param name="Name">Its name for reports.</param>
sealed record Site(Coord Place, double Radius, LetterArg Name)
{
    /// <summary>The error to show if the player can't go there now.</summary>
    public ErrCode Refusal { get; init; }

    /// <summary>Maximum number of line-ups in it.</summary>
    public int Room { get; init; } = 5;

    /// <summary>Monsters that defend it; null for none.</summary>
    public NpcTroopInfo? Guards { get; init; }

    /// <summary>Whether players keep their shield when they attack it, even if no monsters defend it.</summary>
    public bool LeavesShields { get; init; }

    /// <summary>Whether players who attack it lose their shield.</summary>
    public bool EndsShield => !LeavesShields && Guards == null;

    /// <summary>Whether the damage done by its defenders counts as well, like that of the attackers.</summary>
    public bool CountsDefenders { get; init; }

    /// <summary>
    /// Whether attacks on it fail so often that reports about failed ones only go to its defenders, not to their whole alliance.
    /// </summary>
    public bool IsOftenHeld { get; init; }
}

/// <summary>A stronghold is being looked up by its id. The feature to which it belongs describes it.</summary>
/// <param name="Time">In milliseconds.</param>
sealed record SeekingSite(long Id, long Time) : PlayerEvent
{
    public Site? Found { get; set; }
}

/// <summary>
/// A fight for a stronghold is over. If the attackers have won, it is empty now, and <see cref="StrongholdEntered"/> follows if any of them
/// are still in the alliance.
/// </summary>
/// <param name="AllianceId">The attackers' alliance.</param>
sealed record StrongholdFought(long Id, long AllianceId, FightOutcome Outcome, long Time) : PlayerEvent;

/// <summary>Troops of an alliance have entered a stronghold.</summary>
sealed record StrongholdEntered(long Id, long AllianceId, long Time) : PlayerEvent
{
    /// <summary>Whether the stronghold wasn't held by their alliance before.</summary>
    public bool IsNew { get; init; }
}

/// <summary>The last line-up has left a stronghold without a fight, and nobody holds it now.</summary>
sealed record StrongholdLeft(long Id, long AllianceId, long Time) : PlayerEvent;

/// <summary>Line-ups have entered or left a stronghold, or a fight for it is over.</summary>
sealed record GarrisonChanged(long Id, long Time) : PlayerEvent;

/// <summary>
/// The player's line-up is leaving a stronghold: recalled, sent home or beaten. It can now be given the rewards it has earned there.
/// </summary>
sealed record GarrisonReturns(long Id, March March, long Time) : PlayerEvent
{
    public bool IsBeaten { get; init; }
}
