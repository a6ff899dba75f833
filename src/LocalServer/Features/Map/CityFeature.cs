using Game.Config;

namespace LocalServer;

/// <summary>The cities on the map. Neighbours live in the villages of their alliances, and a player settles in one of these or beside another player.</summary>
sealed class CityFeature(World world, NeighbourFeature neighbours, PeopleFeature people, GroundFeature ground, MapViewFeature map)
{
    /// <summary>Between the middles of two cities, in units of the world.</summary>
    const double LeastDistance = 25;

    const double Radius = 4;

    const int Castle = 111811, Wall = 111821;
    const int CommonSkin = 13121001;

    readonly Dictionary<long, KnownCity> known = [];
    Dictionary<long, Coord>? homes;

    /// <summary>Of the neighbours, by their ids.</summary>
    Dictionary<long, Coord> Homes => homes ??= SettleNeighbours();

    public Coord HomeOf(Neighbour neighbour) => Homes[neighbour.Id];

    /// <summary>The client asks for a place by itself, one stage before the map opens.</summary>
    public void Settle(Player player, NewMapCityReq request)
    {
        var err = CheckSettle(player, out var place);
        player.Send(new NewMapCityAck { errCode = err });
        if (err != ErrCodeSuccess) return;

        player.City.Place = place;
        player.Raise(new CitySettled());
        map.Tell();

        // It comes last: whoever has asked for the map sees it now.
        player.Send(new CityNtf { city = BriefOf(player) });
    }

    /// <summary>Castle and wall are all that others see.</summary>
    public UnifyBuildingAck ListBuildings(Player player, UnifyBuildingReq request) => new()
    {
        infos =
        [
            .. request.IDs.Distinct().Select(people.FindPerson).OfType<Person>().Select(person => new UnifyBuildingInfo
            {
                ID = person.Id,
                buildings = [Building(Castle, person.Info.cityLevel), Building(Wall, person.Info.cityLevel)],
            }),
        ],
    };

    /// <summary>Its id is 0 while it has no place on the map.</summary>
    public static CityBrief BriefOf(Player player)
    {
        var place = player.City.Place;
        return new()
        {
            cityID = place == null ? 0 : MapIds.CityOf(player.Id),
            coord = place ?? new Coord(),
            armor = (int)MetaConfig.CastleDurabilityValue,
        };
    }

    /// <summary>Null for who has none, or doesn't exist.</summary>
    public Coord? PlaceOf(long personId) =>
        Homes.TryGetValue(personId, out var home) ? home : PlayersCities.FirstOrDefault(city => city.Owner.Id == personId).Place;

    /// <summary>Of all players and neighbours.</summary>
    public IEnumerable<Coord> Places => Homes.Values.Concat(PlayersCities.Select(city => city.Place));

    public void OnLooking(Player player, Looking looking)
    {
        long ownAlliance = OwnerOf(player).unionID;
        foreach (var neighbour in neighbours.All)
        {
            var side = neighbour.Alliance?.Id == ownAlliance ? Side.Ally : Side.Stranger;
            Show(neighbour.Id, side, Homes[neighbour.Id], () => Record(neighbour));
        }

        foreach (var (owner, place) in PlayersCities) Show(owner.Id, SideOf(player, owner), place, () => Record(owner, place));

        void Show(long ownerId, Side side, Coord place, Func<EntityInfo> record)
        {
            if (looking.Sees(MapIds.CityOf(ownerId), MapUnitType.MapUnitPlayerCity, side, place)) looking.Add(record());
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, search.Id);
        if (neighbours.Find(ownerId) is { } neighbour)
            search.Found = Record(neighbour);
        else if (PlayersCities.FirstOrDefault(city => city.Owner.Id == ownerId) is { Owner: { } owner, Place: var place })
            search.Found = Record(owner, place);
    }

    /// <summary>Only looks at what is saved, since it is asked for each second.</summary>
    IEnumerable<(Player Owner, Coord Place)> PlayersCities =>
        world.Players.Select(player => (player, player.Sections.Peek<CitySite>().Place!)).Where(city => city.Item2 != null);

    ErrCode CheckSettle(Player player, out Coord? place)
    {
        place = null;
        if (player.City.Place != null) return ErrCodeCityIsExist;

        // The first player of a server goes to his like, the others to him.
        var neighbourhood = PlayersCities.Select(city => city.Place).LastOrDefault()
            ?? Homes[neighbours.Of(neighbours.AllianceFor(player.Progress.Stage).Id).First().Id];
        place = ground.FreeNear(neighbourhood, Radius, IsFarFromOthers);
        return place == null ? ErrCodeCannotAllocMainCity : ErrCodeSuccess;
    }

    bool IsFarFromOthers(Coord place) => Places.All(other => other.DistanceTo(place) >= LeastDistance);

    Dictionary<long, Coord> SettleNeighbours()
    {
        Dictionary<long, Coord> settled = [];
        foreach (var neighbour in neighbours.All)
        {
            var home = ground.FreeNear(neighbour.Home, Radius, place => settled.Values.All(other => other.DistanceTo(place) >= LeastDistance));
            settled[neighbour.Id] = home ?? neighbour.Home;
        }
        return settled;
    }

    public Side SideOf(Player viewer, Player owner)
    {
        if (viewer == owner) return Side.Own;

        long alliance = OwnerOf(owner).unionID;
        return alliance != 0 && alliance == OwnerOf(viewer).unionID ? Side.Ally : Side.Stranger;
    }

    /// <summary>As others see him on the map.</summary>
    public OwnerInfo OwnerOf(Player player) => CardOf(player).Owner;

    /// <summary>Describing somebody takes long and may change what is saved, so it is done only after something was done for him.</summary>
    KnownCity CardOf(Player player)
    {
        int asked = player.Sections.Asked + world.Shared.Asked;
        if (known.TryGetValue(player.Id, out var card) && card.Asked == asked) return card;

        var info = player.Describe().unifyInfo;
        asked = player.Sections.Asked + world.Shared.Asked;
        return known[player.Id] = new KnownCity(asked, OwnerOf(info), info.cityLevel);
    }

    static OwnerInfo OwnerOf(UnifyPlayerInfo info) => new()
    {
        ID = info.ID,
        type = OwnerType.OwnerTypePlayerOwner,
        name = info.head.name,
        nationalFlag = info.head.nationalFlag,
        unionID = info.unionID,
        unionNickName = info.unionNickName,
        unionFlag = info.unionFlag,
        icon = new Icon
        {
            iconType = MailIconType.MailIconPlayerAvatar,
            cfgID = info.head.avatarCfgID,
            customHead = info.head.customHead,
            useCustomHead = info.head.useCustomHead,
        },
    };

    EntityInfo Record(Player player, Coord place)
    {
        var card = CardOf(player);
        return Record(card.Owner, place, card.Level);
    }

    EntityInfo Record(Neighbour neighbour) => Record(OwnerOf(neighbour), Homes[neighbour.Id], neighbour.CastleAt(world.Now));

    public OwnerInfo OwnerOf(Neighbour neighbour) => OwnerOf(new UnifyPlayerInfo
    {
        ID = neighbour.Id,
        head = neighbour.Head,
        unionID = neighbour.Alliance?.Id ?? 0,
        unionNickName = neighbour.Alliance?.Tag ?? "",
        unionFlag = neighbour.Alliance?.Flag ?? 0,
    });

    static EntityInfo Record(OwnerInfo owner, Coord place, int level) => new()
    {
        ID = MapIds.CityOf(owner.ID),
        type = MapUnitType.MapUnitPlayerCity,
        owner = owner,
        position = new PositionInfo { position = place },
        property = new PropertyUnion
        {
            mapCity = new MapCityInfo
            {
                playerID = owner.ID,
                name = owner.name,
                level = level,
                citySkinID = CommonSkin,
                r8SkinID = CommonSkin,
                armor = (int)MetaConfig.CastleDurabilityValue,
            },
        },
    };

    static UnifyBuilding Building(int kind, int level) => new() { ID = kind, cfgID = kind, level = level };

    sealed record KnownCity(int Asked, OwnerInfo Owner, int Level);
}

/// <summary>The player has got a place on the map. The client waits for what a first march needs.</summary>
sealed record CitySettled : PlayerEvent;

sealed class CitySite
{
    /// <summary>Null until the player has a place on the map.</summary>
    public Coord? Place { get; set; }
}

static class CitySection
{
    extension(Player player)
    {
        public CitySite City => player.Section<CitySite>();
    }
}
