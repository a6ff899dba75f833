namespace LocalServer;

/// <summary>
/// Tells all players what stands on the part of the map that they look at, and from then on what changes there. The client forgets nothing
/// by itself, so the server remembers what each has been told.
/// </summary>
sealed class MapViewFeature(World world, TableSet tables)
{
    readonly Dictionary<long, MapView> views = [];
    int failedWritings;

    public EnterWorldAck Enter(Player player, EnterWorldReq request)
    {
        player.Raise(new MapEntered());
        return new();
    }

    /// <summary>The answer holds the difference to what the client knows. The area stays watched until the next request.</summary>
    public WildMapViewAck Show(Player player, WildMapViewReq request)
    {
        // What the answer leaves out is only out of sight, and the client keeps some of it. This tells it first what is gone for good.
        Tell(player);

        var view = ViewOf(player);
        view.LookAt(MapArea.Around(request.centerPos, request.xSpan, request.zSpan), request.lod);

        var changes = view.Compare(Look(player, view, keepKnown: false));
        return new() { entities = changes.New, needDeleteEntities = changes.Gone };
    }

    public PlayerMapUnitsAck ShowOwn(Player player, PlayerMapUnitsReq request)
    {
        var own = Look(player, new MapView(), keepKnown: false).Values;
        return new() { entities = [.. own.Where(entity => request.entityIDs is [] || request.entityIDs.Contains(entity.ID))] };
    }

    public MapUnitAck Show(Player player, MapUnitReq request)
    {
        var found = request.entityIDs.Distinct().Select(id => Find(player, id));
        return new() { entities = [.. found.OfType<EntityInfo>()] };
    }

    public GetPositionByEntityIDAck Locate(Player player, GetPositionByEntityIDReq request) => Find(player, request.entityID) is { } entity
        ? new() { entityID = entity.ID, coord = entity.PlaceAt(player.NowMilliseconds) }
        : new() { entityID = request.entityID, errCode = ErrCodeEntityNotFound };

    /// <summary>Finds a thing on the map; null when it isn't there, or no longer.</summary>
    public EntityInfo? Find(Player player, long id)
    {
        var search = new SeekingEntity(id);
        player.Raise(search);
        return search.Found;
    }

    /// <summary>Whether the player's client has been told of it.</summary>
    public bool Knows(Player player, long id) => ViewOf(player).Knows(id);

    /// <summary>
    /// Call it after a deed that changes the map, and all who see the place are told at once. Else they are within a second.
    /// </summary>
    public void Tell()
    {
        if (world.IsCatchingUp) return;

        foreach (var player in world.Present) Tell(player);
    }

    /// <summary>
    /// Shows how a city that has moved leaves and lands, to all who see one of the places. What they are told by that isn't told again.
    /// </summary>
    public void TellOfMove(long cityId, TeleportType type)
    {
        foreach (var player in world.Present)
        {
            var view = ViewOf(player);
            var landed = Look(player, view, keepKnown: false).GetValueOrDefault(cityId);
            if (view.Forget(cityId))
                player.Send(new TeleportCityOutNtf { ids = [cityId], timestamp = player.NowMilliseconds, type = type });
            if (landed == null) continue;

            view.Learn(landed);
            player.Send(new TeleportCityInNtf { cities = [landed], timestamp = player.NowMilliseconds, type = type });
        }
    }

    /// <summary>
    /// Whether something with that radius can be set there without touching what the player sees, however high his camera is while he
    /// chooses the place.
    /// </summary>
    /// <param name="exceptId">What is to be moved.</param>
    public bool HasRoom(Player player, Coord place, double radius, long exceptId = 0)
    {
        const int farthest = 40_000, highestLevel = 4;
        var view = new MapView();
        view.LookAt(MapArea.Around(place, farthest, farthest), highestLevel);
        return Look(player, view, keepKnown: false).Values
            .Where(entity => entity.ID != exceptId && entity.owner?.ID != player.Id)
            .All(entity => entity.PlaceAt(player.NowMilliseconds).DistanceTo(place) > radius + RadiusOf(entity));
    }

    /// <summary>The radius of the ground that it occupies, in units.</summary>
    public int RadiusOf(EntityInfo entity) => (ThousandthsOf(entity) ?? 0) / 1000;

    int? ThousandthsOf(EntityInfo entity) => entity switch
    {
        { PlayerCity: { } city } => tables.Find<CR8Sence>(city.r8SkinID)?.ExclusionRadius,
        { NpcTroop: { } monster } => tables.Find<CR8NpcTroopClass>(monster.npcTroopID)?.ExclusionRadius,
        { NpcGather: { } point } => tables.Find<CR8Gather>(point.npcGatherID)?.RadiusOccupy,
        { FortressInfo: { } fort } => tables.Find<CUnionTerritory>(fort.cfgID)?.Size,
        { FlagInfo: { } flag } => tables.Find<CUnionTerritory>(flag.cfgID)?.Size,
        { CentralCity: { } area } => tables.Find<CUnionWarBuilding>(area.buildingID)?.RadiusOccupy,
        { Altar: { } altar } => LandAltarFeature.BuildingOf(tables, altar)?.RadiusOccupy,
        { ThroneCity: { } throne } => tables.Find<CKingWarBuilding>(throne.cfgID)?.RadiusOccupy,
        { ThroneTower: { } tower } => tables.Find<CKingWarBuilding>(tower.cfgID)?.RadiusOccupy,
        _ => null,
    };

    public void OnSecond(Player player, SecondPassed _) => Tell(player);

    /// <summary>
    /// Forgets what was told to a client that has just started. One that was cut off still looks where it did, and may know more than it
    /// should.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn login)
    {
        if (login.IsReconnect)
            ViewOf(player).Distrust();
        else
            ViewOf(player).StartAnew();
    }

    /// <summary>The player's client is told anew of all that it sees: it has lost sight of his former allies' cities.</summary>
    public void OnLeftAlliance(Player player, LeftAlliance _) => ViewOf(player).Distrust();

    /// <summary>Tells the client anew of something that it has lost sight of, if it would see it all the same.</summary>
    public void TellAnew(Player player, long id) => ViewOf(player).Distrust(id);

    void Tell(Player player)
    {
        var view = ViewOf(player);
        var changes = view.Compare(Look(player, view, keepKnown: true));
        if (changes.New is [_, ..])
            player.Send(new EntitiesNtf { entities = changes.New, timestamp = player.NowMilliseconds });
        if (changes.Gone is [_, ..])
            player.Send(new DelEntitiesNtf { ids = changes.Gone, timestamp = player.NowMilliseconds });
    }

    /// <param name="keepKnown">What has walked out of the area stays in sight until the client looks elsewhere.</param>
    Dictionary<long, EntityInfo> Look(Player player, MapView view, bool keepKnown)
    {
        var looking = new Looking(player, view, keepKnown);
        world.Look(() => player.Raise(looking));
        return looking.Seen;
    }

    MapView ViewOf(Player player)
    {
        // What was said of changes that couldn't be saved reached nobody, though it counts as told.
        if (failedWritings != world.FailedWritings)
        {
            failedWritings = world.FailedWritings;
            foreach (var known in views.Values) known.Distrust();
        }

        return views.GetOrAdd(player.Id);
    }
}

/// <summary>Somebody looks at the map. Each feature that has something there adds what <see cref="Sees"/> allows.</summary>
sealed record Looking(Player Viewer, MapView View, bool KeepKnown) : PlayerEvent
{
    /// <summary>The height of the camera from which neither line-ups nor wild things are seen.</summary>
    const int OnlyBuildings = 5;

    public bool ShowsOnlyBuildings => View.Level >= OnlyBuildings;

    public Dictionary<long, EntityInfo> Seen { get; } = [];

    /// <summary>Ask before making the record: most of the map is out of sight.</summary>
    /// <param name="to">Where it goes, if it moves.</param>
    public bool Sees(long id, MapUnitType type, Side side, Coord place, Coord? to = null)
    {
        if (side == Side.Own || KeepKnown && View.Knows(id)) return true;

        return IsShownFrom(View.Level, type, side) && View.Area?.Touches(place, to ?? place) == true;
    }

    /// <summary>Whether somebody on a way is seen anywhere along it.</summary>
    public bool Sees(long id, MapUnitType type, Side side, Way way) => way.Crosses((from, to) => Sees(id, type, side, from, to));

    public void Add(EntityInfo entity) => Seen[entity.ID] = entity;

    /// <summary>The higher the camera, the less it shows.</summary>
    static bool IsShownFrom(int level, MapUnitType type, Side side) => level switch
    {
        >= 9 => side != Side.Stranger || type == MapUnitThroneCity,
        >= OnlyBuildings => type is not (MapUnitPlayerTroop or MapUnitNpcTroop or MapUnitNpcGatherable),
        4 => type != MapUnitPlayerTroop || side != Side.Stranger,
        _ => true,
    };
}

/// <summary>Whose something is, as seen by one player.</summary>
enum Side { Stranger, Ally, Own }

/// <summary>Somebody asks for one entity. The feature that has it fills it in; the ranges of ids tell whose it is.</summary>
sealed record SeekingEntity(long Id) : PlayerEvent
{
    public EntityInfo? Found { get; set; }
}

/// <summary>The player has changed between his city and the map.</summary>
sealed record MapEntered : PlayerEvent;
