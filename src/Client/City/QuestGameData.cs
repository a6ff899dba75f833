namespace Game.Data;

/// <summary>The daily tasks, their points, and the two chests that the points open.</summary>
public sealed class QuestGameData : SessionIns<QuestGameData>
{
    const int DayChest = 1, WeekChest = 2;

    /// <summary>The tasks by row id, in the order in which they arrived.</summary>
    readonly OrderedDictionary<int, Quest> questsDic = [];

    public IReadOnlyList<Quest> Quests => [.. questsDic.Values];
    public IReadOnlyList<Chest> Chests { get; private set; } = [];

    /// <summary>Points earned today.</summary>
    public int DailyIntegral { get; private set; }

    /// <summary>Points earned this week.</summary>
    public int WeekendIntegral { get; private set; }

    /// <summary>Number of rewards that can be claimed.</summary>
    public int ClaimableCount =>
        questsDic.Values.Count(quest => quest.state == QuestStateFinish)
            + Chests.Count(chest => chest.state == DailyChestType.ChestStateFinish);

    public void Init()
    {
        MessageMgr.RegisterMsg<QuestAndChestNtf>(this, OnGetQuestAndChestChange);
        MessageMgr.RegisterMsg<R8QuestsNtf>(this, notice => TryUpdateQuest(notice.quests));
        MessageMgr.RegisterMsg<R8ChestNtf>(this, OnChestChange);
        MessageMgr.RegisterMsg<GetQuestRewardAck>(this, OnGetQuestReward);
        MessageMgr.RegisterMsg<GetQuestChestRewardAck>(this, OnGetQuestChestReward);
    }

    public void GetQuestReward(int cfgID) => MessageMgr.SendOnce(new GetQuestRewardReq { cfgID = cfgID });

    public void GetQuestChestReward(int cfgID) => MessageMgr.SendOnce(new GetQuestChestRewardReq { cfgID = cfgID });

    /// <summary>Requests new tasks, which arrive in a notice.</summary>
    public void GetRandomQuest() => MessageMgr.Send(new RandomQuestReq());

    public void UnLockQuestRequest()
    {
        if (MenuOepnUtils.ALllianceOpenState) MessageMgr.Send(new UnLockQuestReq());
    }

    public Chest? GetDayChest() => ChestOf(DayChest);

    public Chest? GetWeekChest() => ChestOf(WeekChest);

    /// <summary>Whether new tasks can be bought, which requires that the rewards of all current ones have been claimed.</summary>
    public bool CheckCanGetNextTask() => questsDic.Values.All(quest => quest.state == QuestStateReward);

    public void TryUpdateQuest(IEnumerable<Quest> quests)
    {
        foreach (var quest in quests)
        {
            bool isNew = !questsDic.ContainsKey(quest.cfgID);
            questsDic[quest.cfgID] = quest;
            EventMgr.FireEvent(isNew ? TEventType.AddDailyQuest : TEventType.UpdateDailyQuestProgress, quest);
        }
    }

    public void RemoveQuest(int cfgId) => questsDic.Remove(cfgId);

    Chest? ChestOf(int type) => Chests.FirstOrDefault(chest => CH<CQuestChest>.I(chest.chestId)?.ChestType == type);

    void OnGetQuestAndChestChange(QuestAndChestNtf notice)
    {
        DailyIntegral = notice.dailyIntegral;
        WeekendIntegral = notice.weekendIntegral;
        Chests = notice.chests;
        questsDic.Clear();
        TryUpdateQuest(notice.quests);
        EventMgr.FireEvent(TEventType.UpdateDailyQuestChestProgress);
    }

    void OnChestChange(R8ChestNtf notice)
    {
        Chests = notice.chests;
        EventMgr.FireEvent(TEventType.UpdateDailyQuestChestProgress);
    }

    void OnGetQuestReward(GetQuestRewardAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        DailyIntegral = answer.DailyIntegral;
        WeekendIntegral = answer.WeekendIntegral;
        if (questsDic.TryGetValue(answer.cfgId, out var quest))
        {
            quest.state = QuestStateReward;
            EventMgr.FireEvent(TEventType.GetRewardDailyQuest, quest);
        }

        EventMgr.FireEvent(TEventType.UpdateDailyQuestChestProgress);
    }

    void OnGetQuestChestReward(GetQuestChestRewardAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;
        if (Chests.FirstOrDefault(chest => chest.chestId == answer.cfgId) is not { } opened) return;

        opened.state = DailyChestType.ChestStateReward;
        EventMgr.FireEvent(TEventType.GetRewardDailyQuestChest, opened, answer.typIdVal);

        // Also shown if the player has left the tasks in the meantime.
        TaskUtils.ShowChestReward(answer.typIdVal, CH<CQuestChest>.I(opened.chestId)!.ChestType + 1, LeaveEmptyTab);
    }

    /// <summary>Leaves the alliance's tab if its screen has been closed.</summary>
    static void LeaveEmptyTab()
    {
        if (MainTabs.Current == ALLIANCE && !WndMgr.IsUIShow<UIChat>()) MainTabs.Return();
    }
}
