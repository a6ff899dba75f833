namespace Logic;

/// <summary>Kinds of map features that an event of the chronicle can open.</summary>
public enum ChronicleEventTypeEnum { DragonNest = 101, Throne, MapArea, TitansLV, TitansWeight }

/// <summary>
/// An older manager of the server's chronicle, with its own window. It is never started: <see cref="WorldSituationMgr"/> is used instead.
/// Both handle the same answers.
/// </summary>
public sealed class ChronicleMgr : SessionIns<ChronicleMgr>
{
    public bool ChronicleEventSwitch { get; set; } = true;

    static ChronicleGameData Data => ChronicleGameData.I;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GetServerHistoryAck>(this, OnGetServerHistoryAck);
        Data.InitData();
        OpenChroniclePanel(popTips: false);
    }

    public void UnInitData()
    {
        MessageMgr.UnregisterMsg(this);
        Data.UnInitData();
    }

    public bool CheckChronicleOpen(bool popTips) => ChronicleEventSwitch && CheckSwitchChronicl(popTips);

    public bool CheckSwitchChronicl(bool popTips)
    {
        bool isOpen = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Chronicle);
        if (!isOpen && popTips) UIHelper.PopTips(LocalizationMgr.Get("DIZI_30"));
        return isOpen;
    }

    /// <summary>Requests the chapters.</summary>
    /// <param name="popTips">Whether to open the window once they have arrived, or tell the player that it is locked.</param>
    public bool OpenChroniclePanel(bool popTips)
    {
        if (!CheckChronicleOpen(popTips)) return false;

        GetServerHistoryReq(popTips);
        return true;
    }

    /// <param name="showPanel">Whether to open the window once the chapters have arrived.</param>
    public void GetServerHistoryReq(bool showPanel) => MessageMgr.Ask(new GetServerHistoryReq(), answer =>
    {
        if (showPanel && HasChapters(answer) && !PopupManager.I.IsOnTop<UIChronicle>())
            PopupManager.I.ShowLayer<UIChronicle>();
    });

    /// <param name="str">Shown in place of an empty ranking.</param>
    public void GetServerHistoryRankReq(ChronicleDatas data, string str) =>
        MessageMgr.Ask(new GetServerHistoryRankReq { ServerHistotyCfgId = data.cfgId }, answer => ShowRanking(answer, data, str));

    public void GetServerHistoryRewardReq(ChronicleDatas data) =>
        MessageMgr.Ask(new GetServerHistoryRewardReq { ServerHistotyCfgId = data.cfgId }, answer => OnRewardClaimed(answer, data));

    /// <summary>Whether there are rewards to claim, and how many.</summary>
    public bool CheckChronicleRed(out int redCount)
    {
        redCount = CheckChronicleOpen(popTips: false)
            ? Data.chronicleData.Values.Count(chapter => chapter.status == ChronicleStatusEnum.CanGet)
            : 0;
        return redCount > 0;
    }

    /// <summary>
    /// Whether a map feature is unlocked: nests and levels of titans once this season's chapter for them is decided, map areas also if no
    /// chapter of the season lists their events. Other types, and types without events, never are.
    /// </summary>
    /// <param name="param">The first parameter of the feature's event. Ignored for map areas.</param>
    public bool CheckChronicleEventVisible(ChronicleEventTypeEnum type, int param)
    {
        if (!Data.eventTpeDic.TryGetValue((int)type, out var events)) return false;

        var chapter = events
            .Where(row => type == ChronicleEventTypeEnum.MapArea || row.EventParam1 == param)
            .Select(row => Data.chronicleEventData.GetValueOrDefault(row.Id))
            .FirstOrDefault(candidate => candidate?.cfg?.SeasonId == LSeason.I.SeasonId);
        return type switch
        {
            ChronicleEventTypeEnum.DragonNest or ChronicleEventTypeEnum.TitansLV => chapter != null && GetChronickState(chapter),
            ChronicleEventTypeEnum.MapArea => chapter == null || GetChronickState(chapter),
            _ => false,
        };
    }

    /// <summary>Whether the chapter is decided: its goal has been reached or missed.</summary>
    public bool GetChronickState(ChronicleDatas dt) =>
        dt.taskStatus is TaskChronicleStateEnum.Achieve or TaskChronicleStateEnum.TimeFail || dt.status == ChronicleStatusEnum.Fail;

    static bool HasChapters(GetServerHistoryAck answer) => answer.err == ErrCodeSuccess && answer.infos is not [];

    static void OnGetServerHistoryAck(GetServerHistoryAck answer)
    {
        if (!HasChapters(answer)) return;

        foreach (var history in answer.infos) Data.UpdateChronicleData(history);
        EventMgr.FireEvent(TEventType.GetServerHistoryAck);
    }

    static void OnRewardClaimed(GetServerHistoryRewardAck answer, ChronicleDatas chapter)
    {
        if (answer.err != ErrCodeSuccess) return;

        Data.UpdateChronicleData(
            chapter.cfgId, chapter.process, (int)ChronicleStatusEnum.HasGet, chapter.lastTime, chapter.finishTime,
            (int)TaskChronicleStateEnum.Achieve);
        EventMgr.FireEvent(TEventType.GetServerHistoryRewardAck);
    }

    static void ShowRanking(GetServerHistoryRankAck answer, ChronicleDatas chapter, string noneStr)
    {
        if (answer.err != ErrCodeSuccess || chapter.cfg is not { } row) return;

        PopupManager.I.ShowPanel<UIRankPop>(
            new UIRankPopData { noneStr = noneStr, rankDatas = answer.infos.ConvertAll(rank => ToLine(rank, row)) });
    }

    static RankItemPopData ToLine(ServerHistoryRank rank, CChronicle row) => new()
    {
        rank = rank.Rank,
        type = RankPopTypeEnum.Alliance,
        allianceName = rank.name,
        allianceNickName = rank.nickName,
        score = LocalizationMgr.Format(row.ViewDes, rank.Score),
        unionFlagInfo = LAllianceMgr.UnionFlag2Table(rank.flag),
    };
}
