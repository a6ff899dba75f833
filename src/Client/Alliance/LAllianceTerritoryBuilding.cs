namespace Logic;

/// <summary>
/// Buildings that claim land on the map: the fortresses and flags of the player's alliance, and the land of all alliances.
/// </summary>
public sealed partial class LAllianceTerritoryBuilding : SessionIns<LAllianceTerritoryBuilding>
{
    static AllianceTerritoryBuildingGameData Data => AllianceGameData.I.TerritoryBuildingData;

    public List<FortInfo> Forts => [.. Data.Forts.Values];
    public List<FlagInfo> Flags => [.. Data.Flags.Values];
    public int MaxFlagsCount => Data.MaxFlagsCount;
    public int MaxFortLevel => Data.MaxFortLevel;

    /// <summary>Whether the alliance has a fortress, finished or not.</summary>
    public bool HaveFort => Data.Forts.Count > 0;

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionFortsNtf>(this, OnUnionFortsNtf);
        MessageMgr.RegisterMsg<UnionFortNtf>(this, OnUnionFortNtf);
        MessageMgr.RegisterMsg<UnionFlagNtf>(this, OnUnionFlagNtf);
        MessageMgr.RegisterMsg<UnionFortUnbuildAck>(this, OnUnionFortUnbuildAck);
        SubscribeToLand();
    }

    /// <summary>Clears the buildings of the alliance that the player has left, and updates the colour of its land.</summary>
    public void ExitUnion(long oldUnionId)
    {
        Data.Clear(isExitUnion: true);
        Recolour(oldUnionId);
    }

    public void ReqUnionFortBuild(int cfgId, Vector3 position)
    {
        var place = new Coord { X = (int)position.X * 1000, Z = (int)position.Z * 1000 };
        var isStillThere = MainTabs.Watch();
        MessageMgr.SendOnce(new UnionFortBuildReq { cfgID = cfgId, pos = place }, answer => OnUnionFortBuildAck(answer, isStillThere));
    }

    /// <param name="id">Id of a fortress or flag.</param>
    public void ReqUnionFortUnbuild(long id) => MessageMgr.SendOnce(new UnionFortUnbuildReq { id = id });

    public FortInfo? TryGetFortInfoByCfgId(int cfgId) => Data.Forts.GetValueOrDefault(cfgId);
    public FortInfo? TryGetFortInfoById(long id) => Data.Forts.Values.FirstOrDefault(fort => fort.id == id);
    public FlagInfo? TryGetFlagInfoById(long id) => Data.Flags.GetValueOrDefault(id);

    public void UpdateInfoByEntity(FortInfo fort) => Data.Forts[fort.cfgID] = fort;

    public void UpdateInfoByEntity(FlagInfo flag) => Data.Flags[flag.id] = flag;

    static void OnUnionFortsNtf(UnionFortsNtf notice)
    {
        Data.UpdateInfo(notice);
        EventMgr.FireEvent(TEventType.UnionFortsInfo);
        EventMgr.FireEvent(TEventType.UnionFlagsInfo);
    }

    static void OnUnionFortNtf(UnionFortNtf notice)
    {
        Data.UpdateInfo(notice, out int removedCfgId);
        EventMgr.FireEvent(TEventType.UnionFortsInfo);
        if (removedCfgId > 0) EventMgr.FireEvent(TEventType.UnionFortsInfoDel, removedCfgId);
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

        // Construction needs a line-up to start, so let the player send one, unless they have moved on to something else.
        if (isStillThere())
            MarchOrders.Give(new MarchArgs { targetId = answer.id, act = MarchActOccupy });
    }

    static void OnUnionFortUnbuildAck(UnionFortUnbuildAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        Data.DelInfo(answer.id, out int removedCfgId);
        EventMgr.FireEvent(TEventType.UnionFortUnbuildAck, answer.id);
        if (removedCfgId > 0) EventMgr.FireEvent(TEventType.UnionFortsInfoDel, removedCfgId);
    }
}
