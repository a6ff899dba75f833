using Skeln.Map;

namespace Logic;

/// <summary>What alliances build on the map to take land. It keeps the own forts and flags, and draws the land of all.</summary>
public sealed class LAllianceTerritoryBuilding : SessionIns<LAllianceTerritoryBuilding>
{
    LandInfo? throneWarLandInfo;

    static AllianceTerritoryBuildingGameData Data => AllianceGameData.I.TerritoryBuildingData;

    static MapLayerTerritory? Layer => TerritoryUtils.TerritoryLayer;

    /// <summary>True until there is a map to draw the land on.</summary>
    public bool NeedFirstDraw { get; private set; } = true;

    public List<FortInfo> Forts => [.. Data.Forts.Values];
    public List<FlagInfo> Flags => [.. Data.Flags.Values];
    public int MaxFlagsCount => Data.MaxFlagsCount;
    public int MaxFortLevel => Data.MaxFortLevel;

    /// <summary>Whether the alliance has a fort, finished or not.</summary>
    public bool HaveFort => Data.Forts.Count > 0;

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionFortsNtf>(this, OnUnionFortsNtf);
        MessageMgr.RegisterMsg<UnionFortNtf>(this, OnUnionFortNtf);
        MessageMgr.RegisterMsg<UnionFlagNtf>(this, OnUnionFlagNtf);
        MessageMgr.RegisterMsg<UnionFortUnbuildAck>(this, OnUnionFortUnbuildAck);
        MessageMgr.RegisterMsg<UnionLandsNtf>(this, notice => OnAllLand(notice.lands));
        MessageMgr.RegisterMsg<UnionLandNtf>(this, notice => OnLand(notice.land));
        MessageMgr.RegisterMsg<UnionLandDelNtf>(this, notice => OnLandLost(notice.unionId, notice.coord));
    }

    /// <summary>Turns the new alliance's land green.</summary>
    public void JoinUnion(long curUnionId) => Layer?.SubmitGroup(curUnionId, TerritoryUtils.GetColor(curUnionId), forceUpdate: true);

    /// <summary>Forgets the buildings of the alliance that the player has left, and colours its land anew.</summary>
    public void ExitUnion(long oldUnionId)
    {
        Data.Clear(isExitUnion: true);
        Layer?.SubmitGroup(oldUnionId, TerritoryUtils.GetColor(oldUnionId), forceUpdate: true);
    }

    public void ReqUnionFortBuild(int cfgId, Vector3 position)
    {
        var place = new Coord { X = (int)position.X * 1000, Z = (int)position.Z * 1000 };
        var isStillThere = MainTabs.Watch();
        MessageMgr.SendOnce(new UnionFortBuildReq { cfgID = cfgId, pos = place }, answer => OnUnionFortBuildAck(answer, isStillThere));
    }

    /// <param name="id">A fort's or a flag's.</param>
    public void ReqUnionFortUnbuild(long id) => MessageMgr.SendOnce(new UnionFortUnbuildReq { id = id });

    public FortInfo? TryGetFortInfoByCfgId(int cfgId) => Data.Forts.GetValueOrDefault(cfgId);
    public FortInfo? TryGetFortInfoById(long id) => Data.Forts.Values.FirstOrDefault(fort => fort.id == id);
    public FlagInfo? TryGetFlagInfoById(long id) => Data.Flags.GetValueOrDefault(id);

    /// <summary>Takes the map's record, which is newer than the alliance's.</summary>
    public void UpdateInfoByEntity(FortInfo fort) => Data.Forts[fort.cfgID] = fort;

    public void UpdateInfoByEntity(FlagInfo flag) => Data.Flags[flag.id] = flag;

    /// <summary>Whether the place is so near the throne that no shield holds there.</summary>
    public bool CheckInThroneRange(Vector3 place) =>
        throneWarLandInfo != null && Layer?.IsInTerritoryByType(place, (int)UnionTerritoryType.Throne) == true;

    /// <summary>
    /// A building of the player's alliance claims the place. That is known before there is a map, which alone knows whose the land is
    /// where others claim it, too.
    /// </summary>
    public static bool IsClaimed(Vector3 place)
    {
        var cell = LandCell.At(place);
        return Data.Lands.Any(land => land.unionId == LPlayer.I.UnionID && AreaOf(land).Contains(cell));

        static LandArea AreaOf(LandInfo land)
        {
            int range = TerritoryUtils.GetRange(land.type);
            return LandArea.Around(LandCell.At(land.coord.WorldPosition), range, range);
        }
    }

    /// <summary>Draws what has come while there was no map.</summary>
    public void TryFirstDraw()
    {
        if (!NeedFirstDraw || Layer == null) return;

        NeedFirstDraw = false;
        foreach (var land in Data.Lands.ToArray()) SetLand(land);
    }

    /// <summary>How far a building is, or how sound. It runs on between the server's records.</summary>
    public static TerritoryProgress CalcProgress(ITerritoryBuilding building)
    {
        int whole = building.Cfg?.Durability ?? 0;
        if (whole <= 0) return default;

        double speed = building.speed != 0 ? Math.Abs(building.speed) : MetaConfig.Union_territory_base_build_spd;
        double change = speed * Math.Max(0, (GameTime.Time - building.lastTs) / 1000);
        double durability = building.state switch
        {
            FortStateNormal when building.IsPlanned => whole - building.progress,
            FortStateBuilding => whole - building.progress + change,
            FortStateRepairing => building.armor + change,
            FortStateBeAttacking => whole - building.progress - change,
            _ => building.armor,
        };

        int value = (int)Math.Clamp(durability, 0, whole);
        long left = building.IsPlanned
            ? (long)Math.Ceiling(building.progress / speed) * 1000
            : Math.Max(0, building.endTs - GameTime.Time);
        return new(value, (float)value / whole, left);
    }

    public static string GetState(ITerritoryBuilding building)
    {
        string? key = building.state switch
        {
            FortStateNormal when building.IsPlanned => "Union_territory_planned",
            FortStateNormal =>
                building.armor < building.Cfg?.Durability ? "Union_territory_status_5" : "Union_territory_status_1",
            FortStateBuilding => "Union_territory_status_6",
            FortStateRepairing => "Union_territory_status_3",
            FortStateBeAttacking => "Union_territory_status_4",
            _ => null,
        };
        return key == null ? "" : LocalizationMgr.Get(key);
    }

    static void OnUnionFortsNtf(UnionFortsNtf notice)
    {
        Data.UpdateInfo(notice);
        EventMgr.FireEvent(TEventType.UnionFortsInfo);
        EventMgr.FireEvent(TEventType.UnionFlagsInfo);
    }

    static void OnUnionFortNtf(UnionFortNtf notice)
    {
        Data.UpdateInfo(notice, out int gone);
        EventMgr.FireEvent(TEventType.UnionFortsInfo);
        if (gone > 0) EventMgr.FireEvent(TEventType.UnionFortsInfoDel, gone);
    }

    static void OnUnionFlagNtf(UnionFlagNtf notice)
    {
        if (Data.UpdateFlags(notice)) EventMgr.FireEvent(TEventType.UnionFlagsInfoDel, notice.delID);
        EventMgr.FireEvent(TEventType.UnionFlagsInfo);
    }

    static void OnUnionFortBuildAck(UnionFortBuildAck answer, Func<bool> isStillThere)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        EventMgr.FireEvent(TEventType.UnionFortBuildAck, answer);

        // Somebody has to begin, unless the player has gone on to something else meanwhile.
        if (isStillThere())
            MarchOrders.Give(new MarchArgs { targetId = answer.id, act = MarchActOccupy });
    }

    static void OnUnionFortUnbuildAck(UnionFortUnbuildAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        Data.DelInfo(answer.id, out int gone);
        EventMgr.FireEvent(TEventType.UnionFortUnbuildAck, answer.id);
        if (gone > 0) EventMgr.FireEvent(TEventType.UnionFortsInfoDel, gone);
    }

    /// <summary>What was lost while the player was cut off is not among them.</summary>
    void OnAllLand(List<LandInfo> lands)
    {
        HashSet<(long, long, long)> held = [.. lands.Select(KeyOf)];
        foreach (var lost in Data.Lands.Where(land => !held.Contains(KeyOf(land))).ToArray())
            OnLandLost(lost.unionId, lost.coord);
        foreach (var land in lands) OnLand(land);

        static (long, long, long) KeyOf(LandInfo land) => (land.unionId, land.coord.X, land.coord.Z);
    }

    static void OnLandLost(long unionId, Coord place)
    {
        if (Data.DelLand(unionId, place)) RemoveLand(unionId, place);
    }

    void OnLand(LandInfo land)
    {
        var before = Data.UpdateLand(land);

        // Others may have had the nest or the throne before.
        if (before != null && land.type > (int)UnionTerritoryType.Flag)
            RemoveLand(before.unionId, before.coord);
        if (!NeedFirstDraw) SetLand(land);
    }

    void SetLand(LandInfo land)
    {
        if (Layer is not { } layer) return;

        if (land.type == (int)UnionTerritoryType.Throne) throneWarLandInfo = land;

        int x = land.coord.X / 1000;
        int z = land.coord.Z / 1000;
        int range = TerritoryUtils.GetRange(land.type);
        bool isFlag = land.type == (int)UnionTerritoryType.Flag;
        layer.SubmitGroup(land.unionId, TerritoryUtils.GetColor(land.unionId));
        layer.SubmitRect(land.unionId, x, z, range, range, land.buildAt, isSrc: !isFlag, isTemp: false, land.type);
    }

    static void RemoveLand(long unionId, Coord coord) => Layer?.RemoveRect(unionId, coord.X / 1000, coord.Z / 1000, isTemp: false);
}

/// <param name="Value">How much of the building's durability there is.</param>
/// <param name="Share">The same as a part of the whole, from 0 to 1.</param>
/// <param name="Left">In milliseconds, until what is in progress ends.</param>
public readonly record struct TerritoryProgress(int Value, float Share, long Left);
