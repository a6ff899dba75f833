using Skeln.Map.Nav;

namespace LocalServer;

/// <summary>
/// The cities on the map. Most neighbours live in the villages of their alliances. A player's city is placed in one of these, or next to
/// another player.
/// </summary>
sealed partial class CityFeature(
    World world, TableSet tables, NeighbourFeature neighbours, AllianceBookFeature alliances, GroundFeature ground,
    ThroneLandFeature throneLand, MapViewFeature map)
{
    /// <summary>Skin of a city that uses no other.</summary>
    public const int DefaultSkin = 13121001;

    /// <summary>In units: minimum distance of a new city from all others, measured between their centres.</summary>
    const double MinDistance = 25;

    /// <summary>Tells the client that the walls have lost their last point.</summary>
    const int Destroyed = -1;

    static readonly TimeSpan initialShieldDuration = TimeSpan.FromHours(8);

    static readonly CityState unharmed = new();

    Dictionary<long, Coord>? homes;

    /// <summary>Places of the neighbours' cities, by neighbour id.</summary>
    Dictionary<long, Coord> Homes => homes ??= SettleNeighbours();

    /// <summary>Radius of the ground that a city occupies, in units.</summary>
    public int Radius => (tables.Find<CR8Sence>(DefaultSkin)?.ExclusionRadius ?? 0) / 1000;

    /// <summary>Places of all players' and neighbours' cities.</summary>
    public IEnumerable<Coord> Places => Homes.Values.Concat(PlayersCities.Select(city => city.Place));

    /// <summary>Only reads saved state, because it is called every second.</summary>
    public IEnumerable<(Player Owner, Coord Place)> PlayersCities
    {
        get
        {
            foreach (var player in world.Players)
            {
                if (player.Sections.Peek<CitySite>().Place is { } place) yield return (player, place);
            }
        }
    }

    public Coord HomeOf(Neighbour neighbour) => Homes[neighbour.Id];

    /// <summary>The client requests a place automatically, one stage before the map is unlocked.</summary>
    public void Settle(Player player, NewMapCityReq request)
    {
        var err = CheckSettle(player, out var place);
        player.Send(new NewMapCityAck { errCode = err });
        if (err != ErrCodeSuccess) return;

        player.City.Place = place;
        Shield(player.Id, player.NowMilliseconds, initialShieldDuration);
        map.SendUpdates();
        player.Raise(new CitySettled());

        // Send this notice last: if the player has already clicked the button for the map, the client now opens it.
        player.Send(new CityNtf { city = BriefOf(player) });
    }

    public void OnAttacked(Player player, CityAttacked _) => SendWalls(player);

    /// <summary>The city's id is 0 while it has no place on the map.</summary>
    public static CityBrief BriefOf(Player player)
    {
        var place = player.City.Place;
        var state = player.City.State;
        long now = player.NowMilliseconds;
        int armor = state.ArmorAt(now);
        return new()
        {
            cityID = place == null ? 0 : MapIds.CityOf(player.Id),
            coord = place ?? new Coord(),
            armor = armor > 0 ? armor : Destroyed,
            finalRecoverTs = state.WholeAt > now ? state.WholeAt : 0,
        };
    }

    public static void SendWalls(Player owner)
    {
        var city = BriefOf(owner);
        owner.Send(new CityNtf { city = city });
        owner.Send(new CityDefenseNtf { curValue = city.armor, maxValue = owner.City.State.FullArmor, recoverTime = city.finalRecoverTs });
    }

    /// <summary>Returns the state of a player's or neighbour's city. Use <see cref="Change"/> to replace it.</summary>
    public CityState StateOf(long personId) => neighbours.Has(personId)
        ? world.Shared.Peek<NeighboursCities>().States.GetValueOrDefault(personId, unharmed)
        : world.FindPlayer(personId)?.Sections.Peek<CitySite>().State ?? unharmed;

    public void Change(long personId, Func<CityState, CityState> change)
    {
        var changed = change(StateOf(personId));
        if (neighbours.Has(personId))
            world.Shared.Get<NeighboursCities>().States[personId] = changed;
        else
            world.FindPlayer(personId)!.City.State = changed;
    }

    /// <summary>Gives a city a shield, or extends the one it has. Shields don't work on the throne's land.</summary>
    public void Shield(long personId, long now, TimeSpan length)
    {
        if (PositionOf(personId) is { } place && !throneLand.Contains(place))
            Change(personId, state => state.WithShield(now, length));
    }

    /// <summary>Returns the place of a person's city; null if they have none, or don't exist.</summary>
    public Coord? PositionOf(long personId) =>
        Homes.TryGetValue(personId, out var home) ? home : PlayersCities.FirstOrDefault(city => city.Owner.Id == personId).Place;

    /// <summary>Returns a route with detours around the cities that it crosses, except those at its ends.</summary>
    public IReadOnlyList<Coord> DetourAroundCities(IReadOnlyList<Coord> route)
    {
        Vector2[] waypoints = [.. route.Select(place => place.InUnits)];
        var margin = new Vector2(Radius);
        var low = waypoints.Aggregate(Vector2.Min) - margin;
        var high = waypoints.Aggregate(Vector2.Max) + margin;
        var near = Places.Select(place => place.InUnits).Where(city => city == Vector2.Clamp(city, low, high));
        var bends = CityDetours.Around(waypoints, near, Radius).Skip(1).SkipLast(1);
        return [route[0], .. bends.Select(Coord.Of), route[^1]];
    }

    /// <summary>
    /// Finds a new place for the player's city: near another player or, if there are none on the map, near neighbours at a similar stage.
    /// </summary>
    /// <returns>Null if there is no room.</returns>
    public Coord? FindPlace(Player player)
    {
        var neighbour = neighbours.Of(neighbours.AllianceFor(player.Progress.Stage).Id).First();
        var others = PlayersCities.Where(city => city.Owner != player).Select(city => city.Place);
        return ground.FindFreeNear(others.LastOrDefault() ?? Homes[neighbour.Id], FreeGround.CityRadius, IsFree);

        bool IsFree(Coord place) => IsFarFromOthers(place)
            && !throneLand.Contains(place)
            && map.HasRoom(player, place, Radius, exceptId: MapIds.CityOf(player.Id));
    }

    ErrCode CheckSettle(Player player, out Coord? place)
    {
        place = null;
        if (player.City.Place != null) return ErrCodeCityIsExist;
        if (player.Progress.Stage < tables.UnlockRule("UnlockWorldBtn")?.Level) return ErrCodeConditionFailed;

        place = FindPlace(player);
        if (place == null) return ErrCodeCannotAllocMainCity;
        return ErrCodeSuccess;
    }

    bool IsFarFromOthers(Coord place) => Places.All(other => other.DistanceTo(place) >= MinDistance);

    Dictionary<long, Coord> SettleNeighbours()
    {
        Dictionary<long, Coord> settled = [];
        foreach (var neighbour in neighbours.All)
        {
            var home = ground.FindFreeNear(
                neighbour.Home, FreeGround.CityRadius, place => settled.Values.All(other => other.DistanceTo(place) >= MinDistance));
            settled[neighbour.Id] = home ?? neighbour.Home;
        }

        return settled;
    }
}

/// <summary>The player's city was placed on the map for the first time.</summary>
sealed record CitySettled : PlayerEvent;

sealed class CitySite
{
    /// <summary>Null until the city has a place on the map.</summary>
    public Coord? Place { get; set; }

    public CityState State { get; set; } = new();
}

static class CitySection
{
    extension(Player player)
    {
        public CitySite City => player.Section<CitySite>();
    }
}
