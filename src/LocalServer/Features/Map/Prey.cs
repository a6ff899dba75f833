namespace LocalServer;

/// <summary>A line-up on the map that somebody may attack, as it is now. Times are milliseconds.</summary>
abstract class Prey(World world)
{
    readonly FighterFeature fighters = world.Features.Get<FighterFeature>();

    protected DefenceFeature Defence { get; } = world.Features.Get<DefenceFeature>();
    protected LineupStrengthFeature Lineups { get; } = world.Features.Get<LineupStrengthFeature>();

    public abstract long Id { get; }
    public abstract long OwnerId { get; }

    /// <summary>What its owner is called.</summary>
    public abstract string Name { get; }

    /// <summary>Where it stands, or will.</summary>
    public abstract Coord Place { get; }

    /// <summary>When it is at its place; null for one that goes home or fights.</summary>
    public abstract long? StandsFrom { get; }

    public bool WillBeAt(Coord place) => StandsFrom != null && Place.DistanceTo(place) == 0;

    /// <summary>How it would defend itself.</summary>
    public abstract Defender DefenderAt(long time);

    /// <summary>What an attack would bring a player now.</summary>
    public abstract List<Amount> LootFor(Player player);

    /// <summary>The line-up stops what it was doing to defend itself. What it has gathered by now is what there is to win.</summary>
    public virtual Fighters Surprise(long time) => fighters.Describe(OwnerId, DefenderAt(time), Place, time);

    /// <summary>Gives the attacked line-up its losses, and keeps it there while the fight, which is decided, goes on.</summary>
    public virtual void Hurt(MapBattle battle, long time) { }

    /// <summary>Loads as much on the winner as it can carry.</summary>
    /// <returns>What the winner has taken.</returns>
    public abstract List<Amount> Yield(Player player, March winner);

    /// <summary>Ends the fight of an attacked line-up, which goes on with what it did, or home without what it had.</summary>
    /// <param name="spoils">What all winners have taken.</param>
    public abstract void LetGo(MapBattle battle, string attacker, IReadOnlyCollection<Amount> spoils, long time);
}
