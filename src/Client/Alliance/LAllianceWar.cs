namespace Logic;

/// <summary>The alliance's actions in the areas of the world map: attacking, gathering, and giving them up.</summary>
public sealed class LAllianceWar : SessionIns<LAllianceWar>
{
    /// <summary>The castle level needed for the building that the player last opened or wanted to march to.</summary>
    public int LevelRequest { get; set; }

    static AllianceWarGameData Areas => AllianceGameData.I.AllianceWarData;

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionWarAck>(this, answer =>
        {
            Areas.UpdateCentralCityInfo(answer.centralCities);
            EventMgr.FireEvent(TEventType.AllianceWarAreaInfoUpdate);
        });
        MessageMgr.RegisterMsg<UnionWarGiveUpAck>(this, OnUnionWarGiveUpAck);
        MessageMgr.RegisterMsg<CentralCityInfoAck>(this, OnCentralCityInfoAck);
        UnionWarReq();
    }

    public void UnionWarReq() => MessageMgr.Send(new UnionWarReq());

    public void UnionWarGiveUpReq(int areaCfgId) =>
        MessageMgr.SendOnce(new UnionWarGiveUpReq { UnionID = LPlayer.I.UnionID, ID = areaCfgId });

    public void AllianceLeaderCollectKickReq(int areaId, long troopId) =>
        MessageMgr.SendOnce(new UnionWarKickReq { aID = areaId, troopID = troopId });

    public void CorrdIsUnionAreaReq(int x, int z) => MessageMgr.Send(new CoordIsUnionAreaReq { coord = new() { X = x, Z = z } });

    /// <summary>Whether the player can send a line-up there. If not, shows the reason as a toast.</summary>
    public bool IsCanAttack(CentralCityInfo? info)
    {
        if (info == null) return false;

        LevelRequest = info.BuildingCfg?.LevelRequest ?? LevelRequest;
        string? refusal = ReasonAgainst(info);
        if (refusal != null) FloatTips.FloatMsg(refusal);
        return refusal == null;
    }

    /// <summary>
    /// The reason why the player can't send a line-up there; null if they can. The conditions don't apply to buildings that the player's
    /// alliance holds or is capturing, even if enemies are inside.
    /// </summary>
    public static string? ReasonAgainst(CentralCityInfo area)
    {
        if (!LPlayer.I.IsPlayerInUnion()) return LocalizationMgr.Get("Union_Building_No_Alliance");
        if (area.IsHeldOrTakenByUs) return null;
        if (area.SurplusProjectTime >= 1) return LocalizationMgr.Get("Union_Building_Protection");

        int level = area.BuildingCfg?.LevelRequest ?? 0;
        if (LPlayer.I.GetMainCityLevel() < level)
            return LocalizationMgr.Format("ERRCODE_unionwaroccupylimitlevel", level);

        bool hasEnough = Areas.GetOwnerAllianceWarAreaInfoCount() >= MetaConfig.UnionWarBuildingNum;
        return hasEnough ? LocalizationMgr.Get("ERRCODE_unionwaroccupylimitcount") : null;
    }

    public bool IsCanCollect(CentralCityInfo? info) => LPlayer.I.IsPlayerInUnion() && info?.IsSlefAllianceOccupy == true;

    public void RequestAllianceWarRankInfo(RankType type, int index, int id)
    {
        if (!Areas.IsCanRankRequest(id)) return;

        Areas.UpdateRankRequestTime(id);
        RankNewMgr.I.ReqRankList(type, index, id);
    }

    static void OnUnionWarGiveUpAck(UnionWarGiveUpAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        Areas.AllianceWarGiveUp(answer.ID);
        EventMgr.FireEvent(TEventType.AllianceWarAreaGiveUp, answer.ID);
    }

    static void OnCentralCityInfoAck(CentralCityInfoAck answer)
    {
        if (answer.info is not { } city) return;

        Areas.UpdateCentralCityInfo(city);
        EventMgr.FireEvent(TEventType.AllianceWarCentralCityInfoAck, city);
    }
}
