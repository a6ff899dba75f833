namespace Game.Data;

/// <summary>Groups of tasks.</summary>
public enum DailyTaskEnum { None, Chapter, Alliance, MoBilizeTask }

/// <summary>Types of chests for the alliance's tasks.</summary>
public enum AllianceTaskEnum { None, Day, Week }

/// <summary>
/// Tasks from the server: for the chapter, the alliance, the mobilization and the era. The last three are null until they have arrived.
/// </summary>
public sealed class TaskGameData : SessionIns<TaskGameData>
{
    /// <summary>Held by <see cref="ChapterTaskGameData"/>.</summary>
    public ChapterQuestInfo ChapterQuestInfo => ChapterTaskGameData.I.mChapterQuestInfo;

    public AllianceTask? allianceTaskData { get; private set; }
    public MobilizeTask? allianceMobilizeTaskData { get; private set; }

    /// <summary>
    /// Always the same object once it exists. Its tasks use the states differently from others: "Reward" means that the reward can be
    /// claimed, and "Finish" that it has been.
    /// </summary>
    public EraInfo? EraTaskData { get; set; }

    static bool AreAllianceTasksOpen => TaskMgr.I.CheckTaskOpen((int)DailyTaskEnum.Alliance);

    IEnumerable<MobilizeData> Mobilizations => allianceMobilizeTaskData?.mobilizeQuests ?? [];

    public static string GetEraName(int era) => CChapterReward.EraName(era);

    public static R8Quest CreatNewTask(long serverId, int cfgId, long status, QuestState state, QuestType questType) =>
        new() { id = serverId, cfgID = cfgId, status = status, state = state, questType = questType };

    /// <summary>
    /// Sorts an era's tasks: those to claim, then the running ones, then the finished ones. Each group is in display order.
    /// </summary>
    public static int CompareTask(R8Quest? a, R8Quest? b) => SortKeyOf(a).CompareTo(SortKeyOf(b));

    /// <summary>Stores the tasks sent by the server. Null leaves the tasks in question unchanged.</summary>
    public void UpdateTaskData(DailyQuestInfo? dqinfo, MobilizeQuestInfo? moInfo)
    {
        if (dqinfo != null)
            allianceTaskData = new(dqinfo.dailyQuests, dqinfo.chests, dqinfo.dailyIntegral, dqinfo.weekendIntegral);
        UpdateTaskData(moInfo);
        EventMgr.FireEvent(TEventType.QuestInfoAck);
    }

    /// <summary>Stores the tasks of the mobilization alone.</summary>
    public void UpdateTaskData(MobilizeQuestInfo? moInfo)
    {
        if (moInfo != null) allianceMobilizeTaskData = new(moInfo.mobilizeQuests);
    }

    /// <summary>Called when one task has changed.</summary>
    public void UpdateTaskData(long serverId, int cfgId, QuestType questType, long status, QuestState state)
    {
        switch (questType)
        {
            case QuestTypeDaily:
                UpdateAllianceTask(serverId, cfgId, status, state);
                if (state == QuestStateFinish) EventMgr.FireEvent(TEventType.QuestChangeNtfCfg, cfgId);
                break;
            case QuestTypeMain:
                UpdateChapterTask(serverId, cfgId, status, state);
                break;
            case QuestTypeBranch:
                D.Warning("The game has no side tasks.");
                break;
            case QuestTypeMobilize:
                UpdateMobilizeTask(serverId, cfgId, status, state);
                break;
        }
    }

    public void UpdateAllianceTask(long serverId, int cfgId, long status, QuestState state) =>
        (allianceTaskData ??= new()).UpdateTaskInfo(serverId, cfgId, status, state);

    public void UpdateAllianceChest(int chestId, DailyChestType state) => (allianceTaskData ??= new()).UpdateChestInfo(chestId, state);

    public void UpdateMobilizeTask(long serverId, int cfgId, long status, QuestState state) =>
        allianceMobilizeTaskData?.UpdateMobilizeTask(serverId, cfgId, status, state);

    /// <summary>Stores the progress of one of the chapter's tasks. Unknown tasks are added without an event.</summary>
    public void UpdateChapterTask(long serverId, int cfgId, long status, QuestState state)
    {
        if (!ChapterQuestInfo.isUnlock)
        {
            D.Error($"Task {cfgId} changed before the chapter's tasks were known.");
            return;
        }

        if (ChapterQuestInfo.chapterQuests.Find(quest => quest.id == serverId) is not { } changed)
        {
            ChapterQuestInfo.chapterQuests.Add(CreatNewTask(serverId, cfgId, status, state, QuestTypeMain));
            return;
        }

        bool isSameState = changed.state == state;
        bool wasOverdue = IsOverdue(changed);
        changed.status = status;
        changed.state = state;
        EventMgr.FireEvent(isSameState ? TEventType.ChapterQuestProcessChange : TEventType.ChapterQuestStateChange, changed);
        if (wasOverdue || !IsOverdue(changed)) return;

        D.Error($"Task {changed.cfgID} has reached its goal, but is still running.");
        MessageMgr.Send(new AdventureQuestSyncReq { questId = changed.cfgID });
    }

    /// <summary>Whether a task has reached its goal but is still running.</summary>
    static bool IsOverdue(R8Quest task) => task.state == QuestStateGoOn && task.status >= task.ConfigData?.Count;

    public void UpdateEraTaskData(EraInfo? info)
    {
        if (info == null) return;

        (EraTaskData ??= info).UpdateValue(info);
        EraTaskData.chapterQuests.Sort(CompareTask);
        EraTaskData.list.Sort((a, b) => a.ID.CompareTo(b.ID));
        EraTaskData.FreshGiftRed();
        EventMgr.FireEvent(TEventType.EraTaskAck);
    }

    /// <summary>Stores the progress of a task, if it is one of the era's.</summary>
    public void UpdateEraTaskData(int cfgId, long status, QuestState state)
    {
        if (EraTaskData?.chapterQuests.Find(quest => quest.cfgID == cfgId) is not { } changed) return;

        bool isDone = changed.state == QuestStateGoOn && state != QuestStateGoOn;
        changed.status = status;
        changed.state = state;
        EraTaskData.chapterQuests.Sort(CompareTask);
        EventMgr.FireEvent(TEventType.EraTaskAck);
        if (isDone) EventMgr.FireEvent(TEventType.EraTaskAckCfg, cfgId);
    }

    /// <param name="taskType">An <see cref="AllianceTaskEnum"/>.</param>
    public List<Chest>? GetChestDatasByType(int taskType) => allianceTaskData?.chestsList
        .Where(chest => CH<CNewQuestChest>.I(chest.chestId)?.ChestType == taskType)
        .OrderBy(chest => chest.chestId)
        .ToList();

    /// <summary>The points of the day or of the week.</summary>
    public int GetIntegralByType(int taskType) => (AllianceTaskEnum)taskType switch
    {
        AllianceTaskEnum.Day => allianceTaskData?.dailyIntegral ?? 0,
        AllianceTaskEnum.Week => allianceTaskData?.weekendIntegral ?? 0,
        _ => 0,
    };

    /// <summary>
    /// Points from the alliance's tasks towards the last chest of the day or, once all of those are claimed, of the week.
    /// </summary>
    public (int Points, int Goal, bool IsDailyClaimed) NextChestPoints()
    {
        var dailyChests = GetChestDatasByType((int)AllianceTaskEnum.Day);
        bool isDailyClaimed = dailyChests?.TrueForAll(chest => chest.state == DailyChestType.ChestStateReward) == true;
        var kind = isDailyClaimed ? AllianceTaskEnum.Week : AllianceTaskEnum.Day;
        return (GetIntegralByType((int)kind), GoalOf(kind), isDailyClaimed);
    }

    /// <summary>Points needed for the last chest.</summary>
    public static int GoalOf(AllianceTaskEnum kind) =>
        CH<CNewQuestChest>.RawList().Where(row => row.ChestType == (int)kind).Max(row => row.NeedQuestPoint);

    /// <summary>Whether any chest of the given <see cref="AllianceTaskEnum"/> can be opened.</summary>
    public bool GetAllianceTaskHaveRedByType(int type) => AreAllianceTasksOpen && CountClaimableChests((AllianceTaskEnum)type) > 0;

    public int GetTaskRedCount() => GetTaskRedCountByType((int)DailyTaskEnum.Alliance);

    /// <summary>Number of rewards that can be claimed for the given <see cref="DailyTaskEnum"/>.</summary>
    public int GetTaskRedCountByType(int taskType) => (DailyTaskEnum)taskType switch
    {
        DailyTaskEnum.Alliance when AreAllianceTasksOpen =>
            CountClaimableChests(AllianceTaskEnum.Day) + CountClaimableChests(AllianceTaskEnum.Week)
                + Waiting(allianceTaskData?.dailyTaskList ?? []),
        DailyTaskEnum.MoBilizeTask => Waiting(Mobilizations.Select(entry => entry.quest)),
        DailyTaskEnum.Chapter => Waiting(ChapterQuestInfo.chapterQuests) + (ChapterQuestInfo.CanRewardChapter ? 1 : 0),
        _ => 0,
    };

    public bool GetTaskHaveRedByType(int type) => GetTaskRedCountByType(type) > 0;

    /// <summary>The points of the mobilization tasks that have been claimed.</summary>
    public long GetMobilizeQuestsPoint() =>
        Mobilizations.Where(entry => entry.quest.state == QuestStateReward).Sum(entry => (long)(entry.cfg?.QuestPoint ?? 0));

    static (int Group, int Place) SortKeyOf(R8Quest? quest)
    {
        int group = quest?.state switch
        {
            QuestStateReward => 0,
            QuestStateGoOn => 1,
            null => 3,
            _ => 2,
        };
        return (group, quest?.ConfigData?.DisplayID ?? 0);
    }

    static int Waiting(IEnumerable<R8Quest> quests) => quests.Count(quest => quest.state == QuestStateFinish);

    int CountClaimableChests(AllianceTaskEnum kind) =>
        GetChestDatasByType((int)kind)?.Count(chest => chest.state == DailyChestType.ChestStateFinish) ?? 0;
}
