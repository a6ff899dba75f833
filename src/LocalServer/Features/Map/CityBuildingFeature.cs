namespace LocalServer;

/// <summary>The buildings inside a city: its castle and its wall.</summary>
sealed class CityBuildingFeature(PeopleFeature people)
{
    /// <summary>The rows of the buildings, which are their ids, too.</summary>
    const int Castle = 111811, Wall = 111821;

    /// <summary>What is done at a building.</summary>
    const int Upgrading = 2;

    /// <summary>In cells of a city's ground.</summary>
    static readonly BuildingVirtualPosition castlePlace = new() { x = 23, z = 0 };

    /// <inheritdoc cref="castlePlace"/>
    static readonly BuildingVirtualPosition gatePlace = new() { x = 24, z = 28 };

    static Building Gate => new() { ID = Wall, configID = Wall, level = 1, position = gatePlace };

    /// <summary>The player's own city. Nothing but castle and wall is built there.</summary>
    public CityAck ShowBuildings(Player player, CityReq request) => new() { city = new() { buildings = [CastleOf(player), Gate] } };

    public void OnResearchBegun(Player player, ResearchBegun begun) => TellOfCastle(player, begun.Type);

    public void OnResearchDone(Player player, ResearchDone done) => TellOfCastle(player, done.Type);

    static void TellOfCastle(Player player, int researched)
    {
        if (researched == Cfg.TechType.Castle) player.Send(new BuildingUpdateNtf { building = CastleOf(player) });
    }

    /// <summary>Castle and wall are all that others see.</summary>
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
