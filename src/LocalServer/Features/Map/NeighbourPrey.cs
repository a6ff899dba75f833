namespace LocalServer;

/// <summary>A neighbour's line-up. It carries what an attack would take from the neighbour's city.</summary>
sealed class NeighbourPrey(Outing outing, World world) : Prey(world)
{
    readonly LootFeature loot = world.Features.Get<LootFeature>();
    readonly NeighbourMarchFeature outings = world.Features.Get<NeighbourMarchFeature>();

    public override long Id => outing.Id;

    public override long OwnerId => outing.Neighbour.Id;

    public override string Name => outing.Neighbour.Name;

    public override Coord Place => outing.Place;

    public override long? StandsFrom { get; } = outing.IsReturningAt(world.Moment) ? null : outing.Arrival;

    public override Defender DefenderAt(long time) => Defence.Of(OwnerId, time);

    public override List<Amount> LootFor(Player player) => loot.Of(player, OwnerId);

    public override List<Amount> Yield(Player player, March winner)
    {
        var taken = loot.Take(player, OwnerId, Lineups.RemainingLoadOf(player, winner));
        winner.AddLoad(taken);
        return taken;
    }

    public override void LetGo(MapBattle battle, string attacker, IReadOnlyCollection<Amount> spoils, long time)
    {
        if (battle.Outcome.AttackerWins) outings.RemoveBeaten(Id);
    }
}
