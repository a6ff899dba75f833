namespace Logic;

/// <summary>
/// The chronicle of the server: its chapters as they stand, what waits to be claimed, and whether the player has seen the newest.
/// </summary>
public sealed class WorldSituationMgr : SessionIns<WorldSituationMgr>
{
    /// <summary>Where the chronicle's window has its cards.</summary>
    public const string Cards = "Root/Content/Personal/ScrollView";

    const string UnlockKey = "City_Era";
    const string SeenKey = "WorldSituationTipsID";

    readonly OrderedDictionary<int, WorldSituationData> serverHistoryDatas = [];

    /// <summary>The newest chapter that has begun.</summary>
    int curActiveID;

    /// <summary>Whether the prizes of a chapter are on the screen. The list waits until they are gone.</summary>
    bool isWaitGetRewardPanelClose;

    /// <summary>The chapter whose ranking was asked for last.</summary>
    int rankedChapter;

    /// <summary>Says whether the player is still where he has asked for it last.</summary>
    Func<bool> isRankWanted = () => false;

    /// <summary>When the running chapter ends, on the server's clock; 0 when none runs.</summary>
    long chapterEnd;

    /// <summary>In the order of the table.</summary>
    public IReadOnlyList<WorldSituationData> Chapters => [.. serverHistoryDatas.Values];

    public void InitData()
    {
        foreach (var row in CH<CChronicle>.RawList()) serverHistoryDatas[row.Id] = new(row);
        MessageMgr.RegisterMsg<GetServerHistoryAck>(this, OnGetServerHistoryAck, silentRefusal: true);
        MessageMgr.RegisterMsg<GetServerHistoryRewardAck>(this, OnGetServerHistoryRewardAck);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => AskWhenChapterEnds());
        CTS_GetServerHistory();
    }

    public void CTS_GetServerHistory() => MessageMgr.Send(new GetServerHistoryReq());

    public void CTS_GetServerHistoryReward(int chapterId) =>
        MessageMgr.SendOnce(new GetServerHistoryRewardReq { ServerHistotyCfgId = chapterId });

    /// <param name="title">Stands before each score.</param>
    public void CTS_GetServerHistoryRank(int chapterId, string title)
    {
        rankedChapter = chapterId;
        isRankWanted = MainTabs.Watch(PopupManager.I.Top);
        MessageMgr.SendOnce(new GetServerHistoryRankReq { ServerHistotyCfgId = chapterId }, answer =>
        {
            if (answer.err == ErrCodeSuccess && rankedChapter == chapterId && isRankWanted())
                PopupManager.I.ShowPanel<UIMainWorldSituationRank>(
                    new UIMainWorldSituationRankData { titleName = title, rankList = answer.infos });
        });
    }

    /// <summary>The name of a chapter's card in the chronicle's window.</summary>
    public static string CardOf(int chapter) => $"Chapter{chapter}";

    /// <summary>Where a guide finds the monster to which a chapter leads.</summary>
    public static string MonsterOf(int chapter) => $"{Cards}/Content/{CardOf(chapter)}/Boss/Button";

    public bool CheckIsShowRed() => IsOpen && serverHistoryDatas.Values.Any(chapter => chapter.State == MainWorldSituationState.CanGet);

    public bool CheckIsShowNewChapter() => IsOpen && GamePlayerPrefs.GetIntByRole(SeenKey) < curActiveID;

    public void ClearNewChapterInfo()
    {
        if (GamePlayerPrefs.GetIntByRole(SeenKey) == curActiveID) return;

        GamePlayerPrefs.SetByRole(SeenKey, curActiveID);
        EventMgr.FireEvent(TEventType.WorldSituationNewRankTipsChange);
    }

    public string GetNewChapterIcon() => CH<CChronicle>.I(curActiveID)?.PopIcon ?? "";

    /// <summary>The highest level of rallies' monsters that the chapters so far have called up. Some servers don't wait for them.</summary>
    public int GetCurMaxBossLv()
    {
        if (HasAllBosses(LoginMgr.I.loginData.serverid)) return TableSet.MostRallyLevel;

        var begun = serverHistoryDatas.Values.Where(chapter => chapter.State > MainWorldSituationState.UnActive);
        int highest = begun.Max(chapter => chapter.Event?.EventParam1) ?? 1;
        return Math.Max(1, highest);
    }

    /// <summary>The setting has three numbers for each range of servers: the first, the last, and one that decides nothing here.</summary>
    static bool HasAllBosses(int server) =>
        MetaConfig.ChronicleSpecialDeal.Chunk(3).Any(range => range is [var first, var last, _] && first <= server && server <= last);

    static bool IsOpen => MenuOepnUtils.CheckFuncOpenState(UnlockKey);

    void OnGetServerHistoryAck(GetServerHistoryAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        chapterEnd = 0;
        foreach (var chapter in answer.infos)
        {
            if (!serverHistoryDatas.TryGetValue(chapter.ServerHistotyCfgId, out var known)) continue;

            known.Update(chapter);
            if (known.State == MainWorldSituationState.UnActive) continue;

            curActiveID = Math.Max(curActiveID, known.Row.Id);
            if (chapter.LastTime > 0) chapterEnd = known.EndTime;
        }

        if (!isWaitGetRewardPanelClose) EventMgr.FireEvent(TEventType.WorldSituationRefresh);
    }

    /// <summary>When the time of the running chapter ends, the next begins, even when its goal was reached early.</summary>
    void AskWhenChapterEnds()
    {
        if (chapterEnd == 0 || GameTime.Time < chapterEnd) return;

        chapterEnd = 0;
        CTS_GetServerHistory();
    }

    void OnGetServerHistoryRewardAck(GetServerHistoryRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        int rewardId = CH<CChronicleReward>.I(answer.RewardCfgId)?.RewardId ?? 0;
        if (CH<CReward>.I(rewardId) is not { } reward)
        {
            CTS_GetServerHistory();
            return;
        }

        isWaitGetRewardPanelClose = true;
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData
        {
            rewards = reward.Rewards(),
            callBack = () =>
            {
                isWaitGetRewardPanelClose = false;
                CTS_GetServerHistory();
            },
        });
    }
}
