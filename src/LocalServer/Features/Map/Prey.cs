namespace LocalServer;

/// <summary>A line-up on the map as a possible target, in its current state. Times are in milliseconds.</summary>
abstract class Prey(World world)
{
    readonly FighterFeature fighters = world.Features.Get<FighterFeature>();

    protected DefenceFeature Defence { get; } = world.Features.Get<DefenceFeature>();
    protected LineupStrengthFeature Lineups { get; } = world.Features.Get<LineupStrengthFeature>();

    public abstract long Id { get; }
    public abstract long OwnerId { get; }

    /// <summary>Name of the owner.</summary>
    public abstract string Name { get; }

    /// <summary>Where it is standing, or will be.</summary>
    public abstract Coord Place { get; }

    /// <summary>When it reached or will reach its place; null if it won't stay anywhere, such as on its way home or to a fight.</summary>
    public abstract long? StandsFrom { get; }

    public bool WillBeAt(Coord place) => StandsFrom != null && Place.DistanceTo(place) == 0;

    /// <summary>Returns how it would defend itself.</summary>
    public abstract Defender DefenderAt(long time);

    /// <summary>Returns what a victorious player could take now, if they could carry everything.</summary>
    public abstract List<Amount> LootFor(Player player);

    /// <summary>
    /// Returns the line-up as one side of a fight that begins now. A player's line-up stops what it is doing; what it has gathered so far
    /// can be taken.
    /// </summary>
    public virtual Fighters BeginDefence(long time) => fighters.Describe(OwnerId, DefenderAt(time), Place, time);

    /// <summary>Applies the losses of a player's line-up, and keeps it there until the fight is over. Neighbours have none.</summary>
    public virtual void Hurt(MapBattle battle, long time) { }

    /// <summary>Gives the winner as much of the load as it can carry.</summary>
    /// <returns>What the winner has taken.</returns>
    public abstract List<Amount> Yield(Player player, March winner);

    /// <summary>
    /// Ends the fight of an attacked line-up. A player's line-up continues what it was doing, or goes home, without its load if it has
    /// lost. A neighbour's line-up disappears if it has lost.
    /// </summary>
    /// <param name="spoils">What all winners have taken.</param>
    public abstract void LetGo(MapBattle battle, string attacker, IReadOnlyCollection<Amount> spoils, long time);
}
