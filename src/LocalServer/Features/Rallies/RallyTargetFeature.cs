namespace LocalServer;

/// <summary>Finds out what a rally goes against, or could.</summary>
sealed class RallyTargetFeature(
    World world, WildFeature wild, AmbushFeature ambushes, RallyMemberFeature members, AllianceBookFeature book)
{
    /// <summary>The target as it is now. Ask again when time has passed.</summary>
    public RallyTarget Of(Rally rally) => rally switch
    {
        { Monster: { } monster } => new MonsterTarget(monster, world),
        { Building: { } building } => new BuildingTarget(building, WitnessOf(rally), world),
        { Prey: { } prey } => new LineupTarget(prey, world),
        _ => new CityTarget(rally.Victim, world),
    };

    /// <summary>The target with that id; null when it isn't there, or nobody fights with it.</summary>
    /// <param name="player">Who looks at it.</param>
    /// <param name="id">On the map.</param>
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

    /// <summary>The first of its players who hasn't left the alliance on the way. Null when no player is in it.</summary>
    Player? WitnessOf(Rally rally) => members.PlayersIn(rally).Select(member => member.Player)
        .OrderBy(player => book.IdOf(player.Id) != rally.AllianceId).FirstOrDefault();
}
