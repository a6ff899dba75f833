namespace LocalServer;

/// <summary>Finds what a rally is attacking, or could attack.</summary>
sealed class RallyTargetFeature(
    World world, WildFeature wild, AmbushFeature ambushes, RallyMemberFeature members, AllianceBookFeature book)
{
    /// <summary>Returns the target in its current state. Call this again if time has passed.</summary>
    public RallyTarget Of(Rally rally) => rally switch
    {
        { Monster: { } monster } => new MonsterTarget(monster, world),
        { Building: { } building } => new BuildingTarget(building, WitnessOf(rally), world),
        { Prey: { } prey } => new LineupTarget(prey, world),
        _ => new CityTarget(rally.Victim, world),
    };

    /// <summary>
    /// Returns the target with this id; null if it doesn't exist, or can't be attacked. Whether a city exists is only checked by
    /// <see cref="RallyTarget.Check"/>.
    /// </summary>
    /// <param name="player">The player who wants to see it.</param>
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
