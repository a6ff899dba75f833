namespace Logic;

/// <summary>Sends requests about tasks, chests and eras, and passes the answers on to the classes that store the data.</summary>
public sealed class TaskMgr : SessionIns<TaskMgr>
{
    /// <summary>The <see cref="DailyTaskEnum"/> passed to the task window, which always starts with the alliance's tasks.</summary>
    public int openPanelType { get; set; } = (int)DailyTaskEnum.Alliance;

    /// <summary>
    /// Whether opening the tasks leads to those of the alliance. Members see these first, and find the daily tasks on another tab.
    /// </summary>
    public static bool OpensAllianceTasks => LAllianceMgr.I.GetUnionInfo() != null && I.CheckTaskOpen((int)DailyTaskEnum.Alliance);

    static TaskGameData Tasks => TaskGameData.I;

    public void InitData()
    {
        openPanelType = (int)DailyTaskEnum.Alliance;
        MessageMgr.RegisterMsg<QuestInfoAck>(this, OnQuestInfoAck);
        MessageMgr.RegisterMsg<QuestChangeNtf>(this, OnQuestChangeNtf);
        MessageMgr.RegisterMsg<TechQuestChangeNtf>(this, notice => TechLappingData.I.UpdateTechQuestData(notice));
        MessageMgr.RegisterMsg<ChestChangeNtf>(this, OnChestChangeNtf);
        MessageMgr.RegisterMsg<EraLevelUpAck>(this, OnEraLevelUpAck);
        MessageMgr.RegisterMsg<EraGetGiftAck>(this, OnEraGetGiftAck);
        MessageMgr.RegisterMsg<EraBuyGiftNtf>(this, OnEraBuyGiftNtf);
        MessageMgr.RegisterMsg<MobilizeQuestRewardAck>(this, OnMobilizeQuestRewardAck);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, QuestInfoReq, this);
        QuestInfoReq();
    }

    public void QuestInfoReq() => MessageMgr.Send(new QuestInfoReq());

    /// <summary>Opens a chest of the alliance tasks.</summary>
    public void ChestRewardReq(int cfgId)
    {
        if (CH<CNewQuestChest>.I(cfgId) != null)
            MessageMgr.SendOnce(new ChestRewardReq { cfgID = cfgId }, answer => OnChestOpened(cfgId, answer));
    }

    public void DailyQuestRewardReq(int cfgId) => MessageMgr.SendOnce(new DailyQuestRewardReq { cfgID = cfgId });

    public void MobilizeQuestRewardReq(int cfgId) => MessageMgr.SendOnce(new MobilizeQuestRewardReq { cfgID = cfgId });

    /// <summary>Stores the era's new record, and shows the contents of the gift.</summary>
    public void ReceiveEraGift(EraInfo? info, int eraID, int giftID)
    {
        Tasks.UpdateEraTaskData(info);
        if (CH<CChapterReward>.I(eraID) is not { } era) return;

        var rewards = ContentOf(era, giftID);
        if (rewards is not []) PopupManager.I.ShowDialog<UIGetRewardList>(new UIGetRewardListData { rewards = rewards });
    }

    /// <param name="tabType">A <see cref="DailyTaskEnum"/>.</param>
    public void OpenDailyTask(int tabType, UIDailyTaskData? data = null)
    {
        var alliance = Tasks.allianceTaskData ?? new();
        data ??= new();
        data.taskType = tabType;
        data.allianceTaskData = new() { chests = alliance.chestsList, quests = alliance.dailyTaskList };
        PopupManager.I.ShowPanel<UIDailyTask>(data);
    }

    /// <summary>Handles clicks on the main screen's button for tasks.</summary>
    public void OpenTasks()
    {
        if (OpensAllianceTasks)
            OpenDailyTask(openPanelType);
        else
            PopupManager.I.ShowPanel<UITask>();
    }

    public void OpenAllianceTask() => OpenDailyTask((int)DailyTaskEnum.Alliance);

    /// <param name="type">A <see cref="DailyTaskEnum"/>.</param>
    public bool CheckTaskOpen(int type) => type != (int)DailyTaskEnum.Alliance || MenuOepnUtils.CheckFuncOpenState("Task_open");

    /// <summary>Contents of the era's free gift, or of one of its packs.</summary>
    public static List<TypIDVal> ContentOf(CChapterReward era, int giftID)
    {
        if (giftID == era.RewardId) return [.. RewardsOf(giftID)];
        if (!era.GiftId.Contains(giftID) || CH<CR8Gift>.I(giftID) is not { } pack) return [];

        List<TypIDVal> content = [.. pack.Reward.SelectMany(RewardsOf)];
        if (pack.Diamond <= 0) return content;

        // The diamonds come second, after the pack's first item.
        var diamonds = new TypIDVal { typ = "vm", ID = Cfg.CfgConst.DiamondId, val = pack.Diamond };
        content.Insert(Math.Min(1, content.Count), diamonds);
        return content;
    }

    static List<TypIDVal> RewardsOf(int rewardId) => CH<CReward>.I(rewardId)?.Rewards() ?? [];

    static void OnQuestInfoAck(QuestInfoAck answer)
    {
        if (!Common.CheckErrorCode(answer.err)) return;

        Tasks.UpdateTaskData(answer.dqinfo, answer.mqInfo);
        Tasks.UpdateEraTaskData(answer.eraInfo);
        TechLappingData.I.UpdateTask(answer.tq);
        AllianceMobilizeGameData.I.UpdateMobilizeData(answer.mqInfo);
        if (answer.cqInfo != null) ChapterTaskGameData.I.Take(answer.cqInfo);
    }

    static void OnQuestChangeNtf(QuestChangeNtf notice)
    {
        Tasks.UpdateTaskData(notice.id, notice.cfgID, notice.questType, notice.status, notice.state);

        // Tasks of other kinds may have the same row ids as those of the era.
        if (notice.questType == QuestTypeMain)
            Tasks.UpdateEraTaskData(notice.cfgID, notice.status, notice.state);

        // The mobilization's window listens for ChestChangeNtf instead of QuestChangeNtf.
        if (notice.questType is QuestTypeDaily or QuestTypeMain)
            EventMgr.FireEvent(TEventType.QuestChangeNtf, notice);
        else if (notice.questType == QuestTypeMobilize)
            EventMgr.FireEvent(TEventType.ChestChangeNtf);
    }

    static void OnChestChangeNtf(ChestChangeNtf notice)
    {
        Tasks.UpdateAllianceChest(notice.chestId, notice.state);
        if (notice.state != DailyChestType.ChestStateGoOn) EventMgr.FireEvent(TEventType.ChestChangeNtf);
    }

    static void OnMobilizeQuestRewardAck(MobilizeQuestRewardAck answer)
    {
        if (Common.CheckErrorCode(answer.err))
            AllianceMobilizeGameData.I.UpdateSelfScore(answer.selfScore, answer.totalScore);
    }

    static void OnEraLevelUpAck(EraLevelUpAck answer)
    {
        if (!Common.CheckErrorCode(answer.err)) return;

        int before = Tasks.EraTaskData?.curID ?? answer.eraID;
        Tasks.UpdateEraTaskData(answer.eraInfo);
        EventMgr.FireEvent(TEventType.EraLevelUpAck);

        // Shown regardless of the current screen. After the last era, the number stays the same.
        if (answer.eraID > before) PopupManager.I.ShowDialog<UIEraUpgrade>();
    }

    static void OnChestOpened(int cfgId, ChestRewardAck answer)
    {
        if (!Common.CheckErrorCode(answer.err)) return;

        EventMgr.FireEvent(TEventType.ChestRewardAck, cfgId);
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.assets });
    }

    void OnEraGetGiftAck(EraGetGiftAck answer)
    {
        ShopBagMgr.I.EnableSyncRedInfo(true);
        if (!Common.CheckErrorCode(answer.err)) return;

        Tasks.EraTaskData?.UpdateGiftRed(answer.eraID);
        Tasks.EraTaskData?.UpdateGiftCanBuy(answer.eraID, answer.giftID);
        ReceiveEraGift(answer.eraInfo, answer.eraID, answer.giftID);
        EventMgr.FireEvent(TEventType.EraGetGiftAck);
    }

    void OnEraBuyGiftNtf(EraBuyGiftNtf notice)
    {
        ReceiveEraGift(notice.eraInfo, notice.eraID, notice.giftID);
        EventMgr.FireEvent(TEventType.EraBuyGiftNtf);
    }
}
