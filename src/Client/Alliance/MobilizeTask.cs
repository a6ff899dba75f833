namespace Game.Data;

/// <summary>The player's tasks in a mobilization of the alliances.</summary>
public sealed class MobilizeTask
{
    public MobilizeTask(IEnumerable<R8Quest> questList)
    {
        mobilizeQuests.AddRange(questList.Select(quest => new MobilizeData(quest)));
        SortQuest();
    }

    public List<MobilizeData> mobilizeQuests { get; } = [];

    /// <summary>Stores a task's progress. A known task keeps its place; a new one is sorted in.</summary>
    public void UpdateMobilizeTask(long serverId, int cfgId, long status, QuestState state)
    {
        if (mobilizeQuests.Find(entry => entry.quest.id == serverId) is { quest: var quest })
        {
            quest.status = status;
            quest.state = state;
            return;
        }

        mobilizeQuests.Add(new(TaskGameData.CreatNewTask(serverId, cfgId, status, state, QuestTypeMobilize)));
        SortQuest();
    }

    public int GetQuestStateRewardCount() => mobilizeQuests.Count(entry => entry.quest.state == QuestStateReward);

    /// <summary>Number of claimed tasks, out of the number per round.</summary>
    public string GetNowQuestCount() => $"{GetQuestStateRewardCount()}/{MetaConfig.Mobilization_Quests_Num_Basic}";

    /// <param name="isGetReward">Counts the claimed ones too.</param>
    public int GetQuestCountByQuality(int quality, bool isGetReward) =>
        mobilizeQuests.Count(entry => entry.cfg?.Rarity == quality && (isGetReward || entry.quest.state != QuestStateReward));

    /// <summary>Moves tasks to claim to the beginning, and claimed tasks to the end.</summary>
    public void SortQuest()
    {
        MobilizeData[] sorted = [.. mobilizeQuests
            .OrderBy(entry => entry.quest.state.Order)
            .ThenByDescending(entry => entry.cfg?.Sortord)];
        mobilizeQuests.Clear();
        mobilizeQuests.AddRange(sorted);
    }
}

/// <summary>A task with its rewards.</summary>
public sealed class MobilizeData(R8Quest quest)
{
    public R8Quest quest { get; } = quest;

    /// <summary>The task's row; null if it isn't in the tables.</summary>
    public CMobilizationCommon? cfg { get; } = CH<CMobilizationCommon>.I(quest.cfgID);

    public List<IconTextData> reward { get; } = AllianceMobilizeMgr.GetTaskRewardData(quest) ?? [];
}
