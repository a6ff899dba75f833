namespace LocalServer;

/// <summary>Sends players what they can see of the map, and then its changes.</summary>
sealed class MapViewFeature(World world, TableSet tables)
{
    readonly Dictionary<long, MapView> views = [];
    int failedSaves;

    public EnterWorldAck Enter(Player player, EnterWorldReq request)
    {
        player.Raise(new MapEntered());
        return new();
    }

    /// <summary>The answer only contains changes to what the client has been sent.</summary>
    public WildMapViewAck Show(Player player, WildMapViewReq request)
    {
        // Clients may keep entities that the answer removes, because these are only out of sight. Tell them first what is gone for good.
        SendUpdates(player);

        var view = ViewOf(player);
        view.LookAt(MapArea.Around(request.centerPos, request.xSpan, request.zSpan), request.lod);

        var changes = view.Compare(GetVisibleEntities(player, view, keepKnown: false));
        return new() { entities = changes.New, needDeleteEntities = changes.Gone };
    }

    public PlayerMapUnitsAck ShowOwn(Player player, PlayerMapUnitsReq request)
    {
        var own = GetVisibleEntities(player, new MapView(), keepKnown: false).Values;
        return new() { entities = [.. own.Where(entity => request.entityIDs is [] || request.entityIDs.Contains(entity.ID))] };
    }

    public MapUnitAck Show(Player player, MapUnitReq request)
    {
        var found = request.entityIDs.Distinct().Select(id => Find(player, id));
        return new() { entities = [.. found.OfType<EntityInfo>()] };
    }

    public GetPositionByEntityIDAck Locate(Player player, GetPositionByEntityIDReq request) => Find(player, request.entityID) is { } entity
        ? new() { entityID = entity.ID, coord = entity.CoordAt(player.NowMilliseconds) }
        : new() { entityID = request.entityID, errCode = ErrCodeEntityNotFound };

    /// <summary>Returns an entity on the map; null if it doesn't exist, or no longer does.</summary>
    public EntityInfo? Find(Player player, long id)
    {
        var search = new SeekingEntity(id);
        player.Raise(search);
        return search.Found;
    }

    /// <summary>Whether the player's client has been sent this entity.</summary>
    public bool HasSent(Player player, long id) => ViewOf(player).HasSent(id);

    /// <summary>Updates everyone who sees a change to the map immediately. Without this call, they are updated within a second.</summary>
    public void SendUpdates()
    {
        if (world.IsCatchingUp) return;

        foreach (var player in world.OnlinePlayers) SendUpdates(player);
    }

    /// <summary>Shows a city's departure and landing to everyone who can see either place.</summary>
    public void AnnounceMove(long cityId, TeleportType type)
    {
        foreach (var player in world.OnlinePlayers)
        {
            var view = ViewOf(player);
            var landed = GetVisibleEntities(player, view, keepKnown: false).GetValueOrDefault(cityId);
            if (view.Forget(cityId))
                player.Send(new TeleportCityOutNtf { ids = [cityId], timestamp = player.NowMilliseconds, type = type });
            if (landed == null) continue;

            view.MarkSent(landed);
            player.Send(new TeleportCityInNtf { cities = [landed], timestamp = player.NowMilliseconds, type = type });
        }
    }

    /// <summary>
    /// Whether something with this radius can be placed there without touching anything that the player would see from level 4 of the
    /// camera, except what belongs to them.
    /// </summary>
    /// <param name="exceptId">The entity that is to be moved.</param>
    public bool HasRoom(Player player, Coord place, double radius, long exceptId = 0)
    {
        const int areaSize = 40_000, cameraLevel = 4;
        var view = new MapView();
        view.LookAt(MapArea.Around(place, areaSize, areaSize), cameraLevel);
        return GetVisibleEntities(player, view, keepKnown: false).Values
            .Where(entity => entity.ID != exceptId && entity.owner?.ID != player.Id)
            .All(entity => entity.CoordAt(player.NowMilliseconds).DistanceTo(place) > radius + RadiusOf(entity));
    }

    /// <summary>Returns the radius of the ground that an entity occupies, in units.</summary>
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

    public void OnSecond(Player player, SecondPassed _) => SendUpdates(player);

    /// <summary>
    /// Makes sure that everything is sent again after a login. A client that was only disconnected keeps its area; any other isn't looking
    /// at the map yet.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn login)
    {
        if (login.IsReconnect)
            ViewOf(player).Invalidate();
        else
            ViewOf(player).Reset();
    }

    /// <summary>
    /// Makes sure that the player's client is sent everything again, because it may have dropped cities of the former allies.
    /// </summary>
    public void OnLeftAlliance(Player player, LeftAlliance _) => ViewOf(player).Invalidate();

    /// <summary>Makes sure that an entity is sent again, because the client may have dropped it.</summary>
    public void Resend(Player player, long id) => ViewOf(player).Invalidate(id);

    void SendUpdates(Player player)
    {
        var view = ViewOf(player);
        var changes = view.Compare(GetVisibleEntities(player, view, keepKnown: true));
        if (changes.New is [_, ..])
            player.Send(new EntitiesNtf { entities = changes.New, timestamp = player.NowMilliseconds });
        if (changes.Gone is [_, ..])
            player.Send(new DelEntitiesNtf { ids = changes.Gone, timestamp = player.NowMilliseconds });
    }

    /// <param name="keepKnown">Whether entities that have left the area stay visible until the client looks elsewhere.</param>
    Dictionary<long, EntityInfo> GetVisibleEntities(Player player, MapView view, bool keepKnown)
    {
        var looking = new Looking(player, view, keepKnown);
        world.RunReadOnly(() => player.Raise(looking));
        return looking.Seen;
    }

    MapView ViewOf(Player player)
    {
        // Notices of changes that couldn't be saved were never sent, although they count as sent.
        if (failedSaves != world.FailedWritings)
        {
            failedSaves = world.FailedWritings;
            foreach (var view in views.Values) view.Invalidate();
        }

        return views.GetOrAdd(player.Id);
    }
}

/// <summary>Everything that a player can see on the map is being listed. Features add it.</summary>
sealed record Looking(Player Viewer, MapView View, bool KeepKnown) : PlayerEvent
{
    /// <summary>
    /// Height of the camera from which monsters, resource points and line-ups outside rallies are only visible if they count as the
    /// player's own.
    /// </summary>
    const int BuildingsOnlyLevel = 5;

    public bool ShowsOnlyBuildings => View.Level >= BuildingsOnlyLevel;

    public Dictionary<long, EntityInfo> Seen { get; } = [];

    /// <summary>
    /// Whether the player can see an entity. Check this before creating its record, because most of the map is out of sight.
    /// </summary>
    /// <param name="to">Destination of the entity if it is moving.</param>
    public bool CanSee(long id, MapUnitType type, Side side, Coord place, Coord? to = null)
    {
        if (side == Side.Own || KeepKnown && View.HasSent(id)) return true;

        return IsShownFrom(View.Level, type, side) && View.Area?.Touches(place, to ?? place) == true;
    }

    /// <summary>Whether an entity can be seen anywhere along its way.</summary>
    public bool CanSee(long id, MapUnitType type, Side side, Way way) => way.Crosses((from, to) => CanSee(id, type, side, from, to));

    public void Add(EntityInfo entity) => Seen[entity.ID] = entity;

    /// <summary>The higher the camera, the less is visible.</summary>
    static bool IsShownFrom(int level, MapUnitType type, Side side) => level switch
    {
        >= BuildingsOnlyLevel when type is MapUnitPlayerTroop or MapUnitNpcTroop or MapUnitNpcGatherable => false,
        >= 9 => side != Side.Stranger || type == MapUnitThroneCity,
        4 => type != MapUnitPlayerTroop || side != Side.Stranger,
        _ => true,
    };
}

/// <summary>Relation of an entity's owner to the player who sees it.</summary>
enum Side { Stranger, Ally, Own }

/// <summary>A single entity is being looked up. The feature to which it belongs fills it in.</summary>
sealed record SeekingEntity(long Id) : PlayerEvent
{
    public EntityInfo? Found { get; set; }
}

/// <summary>The player has switched between their city and the map.</summary>
sealed record MapEntered : PlayerEvent;
