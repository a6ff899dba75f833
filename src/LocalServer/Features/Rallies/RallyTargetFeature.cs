namespace LocalServer;

/// <summary>Finds what a rally is attacking, or could attack.</summary>
sealed class RallyTargetFeature(
    World world, WildFeature wild, AmbushFeature ambushes, RallyMemberFeature members, AllianceBookFeature book)
{
    public RallyTarget Of(Rally rally) => rally switch
    {
        { Monster: { } monster } => new MonsterTarget(monster, world),
        { Building: { } building } => new BuildingTarget(building, WitnessOf(rally), world),
        { Prey: { } prey } => new LineupTarget(prey, world),
        _ => new CityTarget(rally.Victim, world),
    };

    /// <summary>
    /// Returns the city, building, player's line-up or monster with this id; null for anything else. Whether a city exists, and whether the
    /// player can attack the target, is only checked by <see cref="RallyTarget.Check"/>.
    /// </summary>
    /// <param name="player">A player who takes part in the rally, or wants to start it.</param>
    /// <param name="id">Id on the map.</param>
    public RallyTarget? Find(Player player, long id)
    {
        long cityOwner = MapIds.NumberIn(MapIds.Cities, id);
        if (cityOwner != 0) return new CityTarget(cityOwner, world);

        if (StrongholdFeature.SiteOf(player, id, world.Moment) is { } site)
            return new BuildingTarget(new(id, site.Place, site.Name.Value.strv), player, world);

        if (MapIds.IsIn(MapIds.Troops, id) && ambushes.FindPrey(id) is { } prey)
            return new LineupTarget(new(id, prey.OwnerId, prey.Place), world);

        return wild.Find(id) is { IsPoint: false } monster ? new MonsterTarget(monster, world) : null;
    }

    /// <summary>Returns a player in the rally, preferably one who is still in its alliance; null if there is none.</summary>
    Player? WitnessOf(Rally rally) => members.PlayersIn(rally).Select(member => member.Player)
        .OrderBy(player => book.AllianceIdOf(player.Id) != rally.AllianceId).FirstOrDefault();
}
