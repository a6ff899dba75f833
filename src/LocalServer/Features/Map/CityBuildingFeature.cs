namespace LocalServer;

/// <summary>The buildings inside a city: its castle and its wall.</summary>
sealed class CityBuildingFeature(PeopleFeature people)
{
    /// <summary>Kinds of buildings. As there is only one of each, they also serve as ids.</summary>
    const int Castle = 111811, Wall = 111821;

    /// <summary>The kind of work that is being done at a building.</summary>
    const int Upgrading = 2;

    /// <summary>In cells of a city's ground.</summary>
    static readonly BuildingVirtualPosition castlePlace = new() { x = 23, z = 0 };

    /// <inheritdoc cref="castlePlace"/>
    static readonly BuildingVirtualPosition gatePlace = new() { x = 24, z = 28 };

    static Building Gate => new() { ID = Wall, configID = Wall, level = 1, position = gatePlace };

    /// <summary>Returns the player's own city. It only has a castle and a wall.</summary>
    public CityAck ShowBuildings(Player player, CityReq request) => new() { city = new() { buildings = [CastleOf(player), Gate] } };

    public void OnResearchBegun(Player player, ResearchBegun begun) => SendCastle(player, begun.Type);

    public void OnResearchDone(Player player, ResearchDone done) => SendCastle(player, done.Type);

    static void SendCastle(Player player, int researched)
    {
        if (researched == Cfg.TechType.Castle) player.Send(new BuildingUpdateNtf { building = CastleOf(player) });
    }

    /// <summary>Returns the castles and walls of several people. Those who don't exist are left out.</summary>
    public UnifyBuildingAck ListBuildings(Player player, UnifyBuildingReq request)
    {
        var found = request.IDs.Distinct().Select(people.FindPerson).OfType<Person>();
        return new() { infos = [.. found.Select(BuildingsOf)] };
    }

    static UnifyBuildingInfo BuildingsOf(Person person) => new()
    {
        ID = person.Id,
        buildings = [Seen(Castle, person.Info.cityLevel, castlePlace), Seen(Wall, level: 1, gatePlace)],
    };

    static Building CastleOf(Player player) => new()
    {
        ID = Castle,
        configID = Castle,
        level = player.Techs.CastleLevel,
        operation = player.Techs.Running.ContainsKey(Cfg.TechType.Castle) ? Upgrading : 0,
        position = castlePlace,
    };

    static UnifyBuilding Seen(int kind, int level, BuildingVirtualPosition place) =>
        new() { ID = kind, cfgID = kind, level = level, position = place };
}
