namespace Logic;

/// <summary>
/// The server's chronicle: its chapters and their state, the rewards to claim, and whether the player has seen the latest chapter.
/// </summary>
public sealed class WorldSituationMgr : SessionIns<WorldSituationMgr>
{
    /// <summary>Path of the cards in the chronicle's window.</summary>
    public const string Cards = "Root/Content/Personal/ScrollView";

    const string UnlockKey = "City_Era";
    const string SeenKey = "WorldSituationTipsID";

    readonly OrderedDictionary<int, WorldSituationData> serverHistoryDatas = [];

    /// <summary>The newest chapter that has begun.</summary>
    int curActiveID;

    /// <summary>Whether the rewards of a chapter are being shown. Windows aren't refreshed until they are closed.</summary>
    bool isWaitGetRewardPanelClose;

    /// <summary>The chapter whose ranking was requested last.</summary>
    int rankingChapter;

    /// <summary>Returns whether the player is still in the window from which the ranking was requested.</summary>
    Func<bool> isRankingWindowOpen = () => false;

    /// <summary>When to request the chapters again, as server time in milliseconds; 0 for never.</summary>
    long chapterEndTime;

    /// <summary>In the order of the table.</summary>
    public IReadOnlyList<WorldSituationData> Chapters => [.. serverHistoryDatas.Values];

    public void InitData()
    {
        foreach (var row in CH<CChronicle>.RawList()) serverHistoryDatas[row.Id] = new(row);
        MessageMgr.RegisterMsg<GetServerHistoryAck>(this, OnGetServerHistoryAck, silentRefusal: true);
        MessageMgr.RegisterMsg<GetServerHistoryRewardAck>(this, OnGetServerHistoryRewardAck);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => RequestWhenChapterEnds());
        CTS_GetServerHistory();
    }

    public void CTS_GetServerHistory() => MessageMgr.Send(new GetServerHistoryReq());

    public void CTS_GetServerHistoryReward(int chapterId) =>
        MessageMgr.SendOnce(new GetServerHistoryRewardReq { ServerHistotyCfgId = chapterId });

    /// <param name="title">Shown before each score.</param>
    public void CTS_GetServerHistoryRank(int chapterId, string title)
    {
        rankingChapter = chapterId;
        isRankingWindowOpen = MainTabs.Watch(PopupManager.I.Top);
        MessageMgr.SendOnce(new GetServerHistoryRankReq { ServerHistotyCfgId = chapterId }, answer =>
        {
            if (answer.err == ErrCodeSuccess && rankingChapter == chapterId && isRankingWindowOpen())
                PopupManager.I.ShowPanel<UIMainWorldSituationRank>(
                    new UIMainWorldSituationRankData { titleName = title, rankList = answer.infos });
        });
    }

    /// <summary>The name of a chapter's card in the chronicle's window.</summary>
    public static string CardNameOf(int chapter) => $"Chapter{chapter}";

    /// <summary>Path of the button with the monster that a chapter unlocks, for guides.</summary>
    public static string MonsterPathOf(int chapter) => $"{Cards}/Content/{CardNameOf(chapter)}/Boss/Button";

    public bool CheckIsShowRed() => IsOpen && serverHistoryDatas.Values.Any(chapter => chapter.State == MainWorldSituationState.CanGet);

    public bool CheckIsShowNewChapter() => IsOpen && GamePlayerPrefs.GetIntByRole(SeenKey) < curActiveID;

    public void ClearNewChapterInfo()
    {
        if (GamePlayerPrefs.GetIntByRole(SeenKey) == curActiveID) return;

        GamePlayerPrefs.SetByRole(SeenKey, curActiveID);
        EventMgr.FireEvent(TEventType.WorldSituationNewRankTipsChange);
    }

    public string GetNewChapterIcon() => CH<CChronicle>.I(curActiveID)?.PopIcon ?? "";

    /// <summary>
    /// The highest level of rally monsters that the chapters have unlocked so far. Some servers have all levels from the start.
    /// </summary>
    public int GetCurMaxBossLv()
    {
        if (HasAllBosses(LoginMgr.I.loginData.serverid)) return TableSet.MaxRallyLevel;

        var begun = serverHistoryDatas.Values.Where(chapter => chapter.State > MainWorldSituationState.UnActive);
        int highest = begun.Max(chapter => chapter.Event?.EventParam1) ?? 1;
        return Math.Max(1, highest);
    }

    /// <summary>
    /// The setting has three numbers per range of servers: the first server, the last server, and one that isn't used here.
    /// </summary>
    static bool HasAllBosses(int server) =>
        MetaConfig.ChronicleSpecialDeal.Chunk(3).Any(range => range is [var first, var last, _] && first <= server && server <= last);

    static bool IsOpen => MenuOepnUtils.CheckFuncOpenState(UnlockKey);

    void OnGetServerHistoryAck(GetServerHistoryAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        chapterEndTime = 0;
        foreach (var chapter in answer.infos)
        {
            if (!serverHistoryDatas.TryGetValue(chapter.ServerHistotyCfgId, out var existing)) continue;

            existing.Update(chapter);
            if (existing.State == MainWorldSituationState.UnActive) continue;

            curActiveID = Math.Max(curActiveID, existing.Row.Id);
            if (chapter.LastTime > 0) chapterEndTime = existing.EndTime;
        }

        if (!isWaitGetRewardPanelClose) EventMgr.FireEvent(TEventType.WorldSituationRefresh);
    }

    /// <summary>Requests the chapters again when the current one's time is up.</summary>
    void RequestWhenChapterEnds()
    {
        if (chapterEndTime == 0 || GameTime.Time < chapterEndTime) return;

        chapterEndTime = 0;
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
