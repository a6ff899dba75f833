namespace Logic;

/// <summary>The throne war: requests to the server, and the conditions for attacking the throne.</summary>
public sealed class LThroneWar : SessionIns<LThroneWar>
{
    /// <summary>End of the latest known phase of the war, and the king at that time.</summary>
    (long End, long King)? lastKnown;

    static ThroneWarGameData Data => ThroneWarGameData.I;

    /// <summary>Row of the building that the player last wanted to march to.</summary>
    public CKingWarBuilding? CurrBuildingCfg { get; set; }

    public void Init()
    {
        MessageMgr.RegisterMsg<KingWarOfficersAck>(this, answer =>
        {
            Data.UpdateThronwWarPositionInfo(answer.officers);
            EventMgr.FireEvent(TEventType.ThroneWarPositionUpdate, 0);
        });
        MessageMgr.RegisterMsg<KingWarOfficalNtf>(this, _ => ReqThroneWarPositionInfo());
        MessageMgr.RegisterMsg<KingWarGiftStateAck>(this, answer =>
        {
            Data.UpdateThronwWarGiftCountInfo(answer.leftCount);
            EventMgr.FireEvent(TEventType.ThroneWarLeftGiftCountUpdate);
        });
        MessageMgr.RegisterMsg<KingWarGiftRecordsAck>(this, answer =>
        {
            Data.UpdateThroneWarGiftRecordInfo(answer.records);
            EventMgr.FireEvent(TEventType.ThroneWarGiftListUpdate);
        });
        MessageMgr.RegisterMsg<KingWarDynastiesAck>(this, answer =>
        {
            Data.UpdateKingWarDynasty(answer.dynasties);
            EventMgr.FireEvent(TEventType.ThroneWarKingHistoryInfo);
        });
        MessageMgr.RegisterMsg<KingWarDistributeGiftAck>(this, OnGiftGiven);
        MessageMgr.RegisterMsg<KingWarSetKingAck>(this, OnKingNamed);
        MessageMgr.RegisterMsg<KingWarSetOfficialAck>(this, OnOfficialAppointed);
        MessageMgr.RegisterMsg<KingWarSetOffsetAck>(this, OnTimeSet);
        EventMgr.RegisterEvent(TEventType.ThroneWarUpdateInfo, RequestOnThroneChange, this);
        ThroneWarReq();
    }

    public void ThroneWarReq()
    {
        ReqThroneWarPositionInfo();
        ReqKingWarGiftCount();
        ReqThroneWarGiftRecords();
        ReqKingWarDynasties();
    }

    public void ReqThroneWarPositionInfo() => MessageMgr.Send(new KingWarOfficersReq());

    public void ReqKingWarGiftCount() => MessageMgr.Send(new KingWarGiftStateReq());

    public void ReqThroneWarGiftRecords() => MessageMgr.Send(new KingWarGiftRecordsReq());

    public void ReqKingWarDynasties() => MessageMgr.Send(new KingWarDynastiesReq());

    public void ReqThroneWarDistributeGift(long playerId, int cfgId) =>
        MessageMgr.Send(new KingWarDistributeGiftReq { cfgID = cfgId, targetID = playerId });

    public void ReqKingWarSetOfficial(long playerId, int position) =>
        MessageMgr.Send(new KingWarSetOfficialReq { ID = playerId, position = position });

    public void ReqKingWarSetKing(long playerId) => MessageMgr.Send(new KingWarSetKingReq { ID = playerId });

    public void ReqThroneWarSetTimeOffset(int hour) => MessageMgr.Send(new KingWarSetOffsetReq { offset = hour });

    /// <summary>Whether the player can send a line-up to the throne. If not, shows the reason as a toast.</summary>
    public bool IsCanAttack(ThroneCityInfo? throne)
    {
        if (throne == null) return false;

        CurrBuildingCfg = throne.BuildingCfg;
        string? refusal = ReasonAgainst(throne);
        if (refusal != null) FloatTips.FloatMsg(refusal);
        return refusal == null;
    }

    /// <summary>Lets the player choose a line-up to attack or defend the throne. Check <see cref="ReasonAgainst"/> first.</summary>
    public void MarchTo(ThroneCityInfo throne)
    {
        CurrBuildingCfg = throne.BuildingCfg;
        MarchOrders.Give(new MarchArgs { targetId = throne.entityID, act = throne.BuildingMarchAct });
    }

    /// <summary>The reason why the player can't send a line-up to the throne; null if they can.</summary>
    public static string? ReasonAgainst(ThroneCityInfo throne)
    {
        if (LPlayer.I.UnionID <= 0) return LocalizationMgr.Get("Union_Building_No_Alliance");
        if (throne.actStatus != ThroneActStatusBattle) return LocalizationMgr.Get("Union_Building_Protection");
        if (throne.BuildingCfg is not { } row) return null;

        if (LPlayer.I.GetMainCityLevel() < row.LevelRequest)
            return LocalizationMgr.Format("ERRCODE_kingwaroccupylimitlevel", row.LevelRequest);
        if (LPlayer.I.TotalPower < row.PowerRequest)
            return LocalizationMgr.Format("ERRCODE_kingwaroccupylimitpower", row.PowerRequest);

        // The limit only applies to defenders. A throne full of enemies can be attacked.
        bool isFull = throne.IsDefendedByUs && throne.troops.Count >= row.NumberLimit;
        return isFull ? LocalizationMgr.Format("ERRCODE_kingwaroccupylimitnumber", row.NumberLimit) : null;
    }

    /// <summary>The members with their damage in the war, the highest first.</summary>
    /// <param name="isHaveSelf">Whether to include the player.</param>
    public static List<UnionMemberInfo> GetAllianceMemberList(
        IEnumerable<UnionMemberInfo> members, IReadOnlyDictionary<long, RankItem> ranks, bool isHaveSelf) =>
    [
        .. members
            .Where(member => isHaveSelf || member.PlayerId != LPlayer.I.PlayerID)
            .Select(member => member with { Score = ranks.GetValueOrDefault(member.PlayerId)?.score ?? 0 })
            .OrderByDescending(member => member.Score),
    ];

    /// <summary>Whether the throne war's event is running.</summary>
    public static bool IsHaveThroneWarActivity() => ActivityMgr.IsRunning(ActivityID.ThroneWar);

    public static void RequestThroneWarRankInfo()
    {
        if (!Data.IsCanRankRequest(Clock.Time)) return;

        Data.UpdateRankRequestTime(Clock.Time);
        RankNewMgr.I.ReqThroneWarRankData();
    }

    public void UpdatePositionIcon(Image? icon, int positionId) =>
        UpdatePositionIcon(icon, positionId < 1 ? null : CH<CKingWarPosition>.I(positionId));

    public void UpdatePositionIcon(Image? icon, CKingWarPosition? position)
    {
        if (position != null) UIHelper.SetImage(icon, position.Icon, "KingWar");
    }

    /// <summary>The name of a player or an alliance, with the alliance's tag. The colours need a dark background.</summary>
    public static string NameOf(string? name, string? tag) =>
        ColorText.FormatColorText(UIHelper.PlainName(name), ColorText.WHITE, ColorText.MapBlue, UIHelper.PlainName(tag));

    /// <inheritdoc cref="NameOf(string, string)"/>
    public static string NameOf(UnifyPlayerHead? head, string? tag) => NameOf(head?.name, tag);

    public static string KingOf(ThroneCityInfo throne) =>
        throne.IsHaveKing ? NameOf(throne.king.head, throne.king.unionNickname) : LocalizationMgr.Get("Player_infos_file_null");

    /// <summary>
    /// Requests the court, the gifts and the list of kings again if the king or the phase has changed, since the server doesn't send them
    /// to everyone.
    /// </summary>
    void RequestOnThroneChange()
    {
        var throne = Data.ThroneWarCityInfo!;
        var now = (throne.actEndTs, throne.king?.ID ?? 0);
        if (lastKnown != null && lastKnown != now) ThroneWarReq();
        lastKnown = now;
    }

    static void OnGiftGiven(KingWarDistributeGiftAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        FloatTips.FloatKey("KingWar_Reward_Send_Success");
        Data.UpdateThronwWarGiftCountInfo(answer.cfgID, answer.left);
        EventMgr.FireEvent(TEventType.ThroneWarDistributeGiftUpdate);
    }

    void OnKingNamed(KingWarSetKingAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        FloatTips.FloatKey("KingWar_Offical_Set_Success");
        ThroneWarReq();
        EventMgr.FireEvent(TEventType.ThroneWarUpdateKingInfo);
    }

    static void OnOfficialAppointed(KingWarSetOfficialAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        FloatTips.FloatKey("KingWar_Offical_Set_Success");
        Data.UpdateThronwWarPositionInfo(answer.officer);
        EventMgr.FireEvent(TEventType.ThroneWarPositionUpdate, answer.officer.position);
    }

    static void OnTimeSet(KingWarSetOffsetAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        Data.UpdateThroneWarOffsetHour(answer.offset);
        FloatTips.FloatKey("KingWar_Time_Set_Success");
    }
}
