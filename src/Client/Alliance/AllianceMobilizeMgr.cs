namespace Logic;

/// <summary>The tabs of the mobilization's window.</summary>
public enum AllianceActionEnum { None, Task, Rank, Milestone }

/// <summary>Requests the current round of the alliances' competition, claims its milestones, and opens its window.</summary>
public sealed class AllianceMobilizeMgr : SessionIns<AllianceMobilizeMgr>
{
    const int QualityCount = 4;

    // Icons of a task's rewards.
    const int PointsIcon = 16300008;
    const int ContributionIcon = 16300009;
    const int CoinsIcon = 16300007;

    AllianceActionEnum openType;

    static AllianceMobilizeGameData Round => AllianceMobilizeGameData.I;

    /// <summary>All qualities of tasks. Those that are selected are kept when the player swaps tasks.</summary>
    public List<ToggleItemData> toggleData => field ??=
    [
        .. Enumerable.Range(1, QualityCount).Select(quality => new ToggleItemData
        {
            index = quality,
            desc = LocalizationMgr.Get($"Card_Type_Hero{quality}"),
            isSelect = quality == QualityCount,
        }),
    ];

    public void InitData()
    {
        MessageMgr.RegisterMsg<MobilizeQuestRandomAck>(this, OnSwapped);
        MessageMgr.RegisterMsg<MobilizeInitAck>(this, OnInfoReceived);
        MessageMgr.RegisterMsg<MilestoneChangeNtf>(this, OnPointsChanged);
        MessageMgr.RegisterMsg<MobilizeCfgAck>(this, OnRewardsReceived);
        Round.InitData();
        MessageMgr.Send(new MobilizeCfgReq());
    }

    /// <summary>The points, contribution and alliance coins that a task gives; null if the task isn't in the tables.</summary>
    public static List<IconTextData>? GetTaskRewardData(R8Quest quest)
    {
        if (CH<CMobilizationCommon>.I(quest.cfgID) is not { } row) return null;

        return
        [
            Entry(row.QuestPoint, PointsIcon),
            Entry(row.Contribution, ContributionIcon),
            Entry(MetaConfig.Union_Silver_Exchange_Param * row.Contribution, CoinsIcon),
        ];

        static IconTextData Entry(float count, int icon) => new() { desc = $"{count}", iconDisplaykey = $"{icon}", folder = "Common" };
    }

    public void MobilizeInitReq()
    {
        UIHelper.Loading(true);
        MessageMgr.Send(new MobilizeInitReq());
    }

    /// <summary>Pays to replace all unclaimed tasks of the given qualities.</summary>
    public void MobilizeQuestRandomReq(List<int> qualityList)
    {
        if (qualityList is []) return;

        UIHelper.Loading(true);
        MessageMgr.Send(new MobilizeQuestRandomReq { quality = [.. qualityList] });
    }

    public void MilestoneRewardReq(int cfgID)
    {
        UIHelper.Loading(true);
        MessageMgr.SendOnce(new MilestoneRewardReq { cfgID = cfgID }, answer => OnClaimed(cfgID, answer));
    }

    /// <summary>Opens the window once the round's data has arrived, or refreshes it if it is already open.</summary>
    public void OpenAllianceAction(AllianceActionEnum type)
    {
        openType = type;
        RankNewMgr.I.ReqMobilizeRankData();
        MobilizeInitReq();
    }

    public bool IsCanOpenMobilize(bool needTips) => IsAllowed(ReasonAgainstOpening() ?? ReasonAgainstTasks(), needTips);

    public bool IsCanDoMobilizeTask(bool needTips) => IsAllowed(ReasonAgainstTasks(), needTips);

    static bool IsAllowed(string? refusal, bool needTips)
    {
        if (refusal != null && needTips) FloatTips.FloatMsg(refusal);
        return refusal == null;
    }

    static string? ReasonAgainstOpening()
    {
        if (LPlayer.I.UnionID <= 0) return LocalizationMgr.Get("ERRCODE_playernotinunion");

        float neededLevel = MetaConfig.Mobilization_Castle_Request;
        return LPlayer.I.GetMainCityLevel() < neededLevel
            ? LocalizationMgr.Format("Alliance_Challenge_Level_Tips", neededLevel)
            : null;
    }

    static string? ReasonAgainstTasks()
    {
        long now = GameTime.Time;
        if (now < Round.startTimestamp) return FormatWait(Round.startTimestamp - now);
        if (now > Round.endTimestamp) return LocalizationMgr.Get("Alliance_Challenge_Settle_Tips");

        // Players who join during a round have to wait for the next one.
        bool hasJoinedLate = Round.joinTimes > Round.startTimestamp;
        return hasJoinedLate ? FormatWait(Round.endTimestamp - now) : null;

        static string FormatWait(long time) => LocalizationMgr.Format("Alliance_Challenge_Lock_Tips", UIHelper.GetFormatTime(time));
    }

    /// <summary>Whether an alliance's score is high enough for a place in the ranking.</summary>
    public static bool IsInMobilizeRank(long score) => score >= MetaConfig.Mobilization_Rank_Demand_Score;

    /// <summary>Asks the player which qualities to keep when swapping tasks, and shows how many unclaimed tasks each has.</summary>
    public void OpenSelectPopWin(UIAllianceMobilizePopData data)
    {
        CountTasks();
        PopupManager.I.ShowPanel<UIAllianceMobilizePop>(data);
    }

    void CountTasks()
    {
        foreach (var toggle in toggleData)
            toggle.count = TaskGameData.I.allianceMobilizeTaskData?.GetQuestCountByQuality(toggle.index, isGetReward: false) ?? 0;
    }

    void OnInfoReceived(MobilizeInitAck answer)
    {
        UIHelper.Loading(false);
        if (!Common.CheckErrorCode(answer.err)) return;

        if (answer.init)
        {
            TaskGameData.I.UpdateTaskData(answer.mqInfo);
            Round.UpdateMobilizeData(answer.mqInfo);
        }

        // Tell the player why the window can't be opened, or can't stay open.
        if (!IsCanOpenMobilize(needTips: true))
        {
            PopupManager.I.ClosePopup<UIAllianceMobilize>();
            return;
        }

        if (!PopupManager.I.UpdateData<UIAllianceMobilize>())
            PopupManager.I.ShowLayer<UIAllianceMobilize>(new UIAllianceMobilizeData { tabType = openType });
    }

    static void OnSwapped(MobilizeQuestRandomAck answer)
    {
        UIHelper.Loading(false);
        if (!Common.CheckErrorCode(answer.err)) return;

        TaskGameData.I.UpdateTaskData(answer.mqInfo);
        EventMgr.FireEvent(TEventType.ChestChangeNtf);
    }

    static void OnClaimed(int milestone, MilestoneRewardAck answer)
    {
        UIHelper.Loading(false);
        if (!Common.CheckErrorCode(answer.err)) return;

        Round.UpdateMilestoneData(milestone, isReward: true);
        if (answer.assets is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.assets });
        EventMgr.FireEvent(TEventType.MilestoneRewardAck);
    }

    static void OnPointsChanged(MilestoneChangeNtf notice)
    {
        Round.totalScore = notice.totalScore;
        EventMgr.FireEvent(TEventType.MilestoneRewardAck);
    }

    static void OnRewardsReceived(MobilizeCfgAck answer)
    {
        if (Common.CheckErrorCode(answer.err)) Round.UpdateMilestoneData(answer);
    }
}
