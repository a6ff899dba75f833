using Cfg.Helper;

namespace Logic;

/// <summary>The buildings of the player's city, and what can be seen of those in other cities.</summary>
public sealed class LBuildingManager : SessionIns<LBuildingManager>
{
    /// <summary>Display keys that don't count as a skin. No table contains the second one.</summary>
    const int NoSkin = -1, UnusedSkin = 15110241;

    readonly OrderedDictionary<long, LBuildingBase> buildingMap = [];
    PlayerBuildingInfoCachePool? playerBuildingInfoCachePool;

    static CMCtrl OwnGround => GetCMController(0);

    /// <summary>Runs again after a reconnect.</summary>
    public void Init()
    {
        playerBuildingInfoCachePool ??= new(GetOwnBuildings, LWallFlag.I.GetSlotInfos);
        playerBuildingInfoCachePool.Init();

        this.Forward<BuildingCreateAck>(TEventType.BuildingCreateAck);
        this.Forward<BuildingUpgradeAck>(TEventType.BuildingUpgradeAck);
        this.Forward<BuildingDeleteAck>(TEventType.BuildingDeleteAck);
        MessageMgr.RegisterMsg<CityAck>(this, OnCity);
        MessageMgr.RegisterMsg<BuildingUpdateNtf>(this, OnChanged);
        MessageMgr.RegisterMsg<BuildingDeleteNtf>(this, notice => OwnGround.RemoveBuilding(notice.ID));
        MessageMgr.RegisterMsg<BuildingMoveAck>(this, OnMoved);
    }

    public static void RequestCreateBuilding(int kind, CMRect place) =>
        MessageMgr.Send(new BuildingCreateReq { buildingCfgID = kind, position = PositionOf(place) });

    public static void RequestUpgradeBuilding(long id, bool immed) => MessageMgr.Send(new BuildingUpgradeReq { ID = id, immed = immed });

    public static void RequestCancelBuilding(long id) => MessageMgr.Send(new BuildingCancelReq { ID = id });

    public static void RequestDeleteBuilding(long id, bool immed) => MessageMgr.Send(new BuildingDeleteReq { ID = id, immed = immed });

    public static void RequestUnlockBuilding(long id) => MessageMgr.Send(new BuildingUnlockReq { ID = id });

    public static void RequestMoveBuilding(long id, CMRect place, int posID) =>
        MessageMgr.Send(new BuildingMoveReq { buildingID = id, posID = posID, position = PositionOf(place) });

    /// <param name="playerId">0 for the player.</param>
    public static CMCtrl GetCMController(long playerId) => CMMgr.I.GetCtrl(playerId == 0 ? LPlayer.I.PlayerID : playerId);

    public LBuildingBase? GetSelfBuildingBaseById(long id) => buildingMap.GetValueOrDefault(id);

    public IReadOnlyCollection<LBuildingBase> GetSelfAllBuildings() => buildingMap.Values;

    public IEnumerable<T> GetBuildings<T>() where T : LBuildingBase => buildingMap.Values.OfType<T>();

    public IEnumerable<LBuildingBase> GetSelfBuildingBaseByConfigId(int kind) =>
        buildingMap.Values.Where(building => building.ConfigID == kind);

    public int GetBuildingCount(int kind) => GetSelfBuildingBaseByConfigId(kind).Count();

    public BuildingDisplayInfo? GetSelfBuildingDisplayInfo(long id) =>
        GetSelfBuildingBaseById(id) is { } building ? ToDisplayInfo(building) : null;

    public IEnumerable<BuildingDisplayInfo> GetSelfBuildingDisplayInfoByConfigId(int kind) =>
        GetSelfBuildingBaseByConfigId(kind).Select(ToDisplayInfo);

    /// <summary>
    /// Gets the display key of the skin that a city gives a building, even if it is the default one. Only base halls have a skin. Returns
    /// false for all other buildings.
    /// </summary>
    /// <param name="cityId">The city's id on the map.</param>
    public static bool GetSkinDisplayKey(long cityId, int kind, out int displayKey)
    {
        displayKey = 0;
        if (kind != CfgBuildingId.BaseHall) return false;

        int skin = LMapEntityManager.I.GetEntityModule<LMapEntityPlayerCity>()?.GetDisplayKey(cityId) ?? NoSkin;
        if (skin is NoSkin or UnusedSkin) return false;

        displayKey = skin;
        return true;
    }

    public static bool GetSelfSkinDisplayKey(int kind, out int displayKey) => GetSkinDisplayKey(LPlayer.I.MainCityID, kind, out displayKey);

    /// <summary>Returns an id for <see cref="CancelRequest"/>. The player's own city is available immediately.</summary>
    public int RequestBuildingDisplayInfos(long playerId, Action<List<BuildingDisplayInfo>> callback) =>
        playerBuildingInfoCachePool?.RequestInfo<List<UnifyBuilding>>(
            playerId, records => callback(GetBuildingDisplayInfos(playerId, records ?? []))) ?? 0;

    /// <inheritdoc cref="RequestBuildingDisplayInfos"/>
    public int RequestWallSlotInfo(long playerId, Action<List<CityWallSlot>?> callback) =>
        playerBuildingInfoCachePool?.RequestInfo(playerId, callback) ?? 0;

    /// <inheritdoc cref="BasePlayerInfoCachePool.CancelResponder"/>
    public void CancelRequest(int responderID, long verificationPlayerID) =>
        playerBuildingInfoCachePool?.CancelResponder(responderID, verificationPlayerID);

    /// <summary>Returns only the base hall and the wall.</summary>
    public static List<BuildingDisplayInfo> GetBuildingDisplayInfos(long playerId, IEnumerable<UnifyBuilding> records) =>
    [
        .. from record in records
           where record.cfgID is CfgBuildingId.BaseHall or CfgBuildingId.Wall
           let row = CfgBuildingHelper.GetBuildingConfig(record.cfgID, record.level)
           let place = LBuildingBase.RectOf(record.position ?? new(), row)
           select new BuildingDisplayInfo(playerId, record.ID, record.cfgID, row, record.posID, record.level, BuildingState.Normal, place),
    ];

    /// <summary>Places a building on the grid. Has no effect for the base hall.</summary>
    internal static void PlaceOnGrid(CMCtrl city, long id, int kind, CMRect place)
    {
        if (kind == CfgBuildingId.BaseHall) return;

        var collision = (BuildingCollisionClass)CfgBuildingHelper.GetBuildingCollisionClass(kind);
        var pathFinding = (BuildingPathFindingClass)CfgBuildingHelper.GetBuildingPathFindingClass(kind);
        city.RemoveBuilding(id);
        city.PlaceBuilding(id, place, collision, pathFinding);
    }

    protected override void OnSessionEnd()
    {
        playerBuildingInfoCachePool?.DeInit();
        foreach (var building in buildingMap.Values) building.Destroy();
    }

    static BuildingVirtualPosition PositionOf(CMRect place) => new() { x = place.X, z = place.Y };

    static BuildingDisplayInfo ToDisplayInfo(LBuildingBase building) => new(
        LPlayer.I.PlayerID, building.Id, building.ConfigID, building.BuildCfg, PosId: 0, building.Level, building.Operation,
        building.PosRect);

    static void PlaceOnGrid(LBuildingBase building) => PlaceOnGrid(OwnGround, building.Id, building.ConfigID, building.PosRect);

    List<UnifyBuilding> GetOwnBuildings() =>
    [
        .. buildingMap.Values.Select(building => new UnifyBuilding
        {
            ID = building.Id,
            cfgID = building.ConfigID,
            level = building.Level,
            position = PositionOf(building.PosRect),
        }),
    ];

    /// <summary>Stores a building and returns whether it is new. Most types aren't stored, and therefore always count as new.</summary>
    bool Take(Building record)
    {
        if (buildingMap.TryGetValue(record.ID, out var existing))
        {
            existing.UpdateInfo(record);
            return false;
        }

        if (BuildingFactory.NewBuilding(record) is { } building) buildingMap[record.ID] = building;
        return true;
    }

    void OnCity(CityAck answer)
    {
        if (answer.city is { buildings: not [] } city)
        {
            foreach (var record in city.buildings) Take(record);
            foreach (var building in buildingMap.Values) PlaceOnGrid(building);
            EventMgr.FireEvent(TEventType.UpdateAllBuildingInfo);
        }

        EventMgr.FireEvent(TEventType.PlayerCityAck);
    }

    void OnChanged(BuildingUpdateNtf notice)
    {
        if (notice.building is not { } record) return;

        bool isNew = Take(record);
        if (GetSelfBuildingBaseById(record.ID) is { } building) PlaceOnGrid(building);

        EventMgr.FireEvent(TEventType.BuildingUpdate, record.ID);
        if (isNew && record is { level: 1, operation: (int)BuildingState.Normal })
            EventMgr.FireEvent(TEventType.BuildingCreateComplete, record.ID);
    }

    void OnMoved(BuildingMoveAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && GetSelfBuildingBaseById(answer.ID) is { } building)
        {
            building.UpdatePosition(answer.position ?? new());
            PlaceOnGrid(building);
        }

        EventMgr.FireEvent(TEventType.BuildingMoveAck, answer);
    }
}
