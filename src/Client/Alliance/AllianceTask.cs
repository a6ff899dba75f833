namespace Game.Data;

/// <summary>The player's own daily tasks in the alliance, and the chests that their points open.</summary>
public sealed class AllianceTask(List<R8Quest> tasks, List<Chest> chests, int pointsOfDay, int pointsOfWeek)
{
    public AllianceTask() : this([], [], 0, 0) { }

    public List<R8Quest> dailyTaskList => tasks;
    public List<Chest> chestsList => chests;

    /// <summary>Points earned today.</summary>
    public int dailyIntegral { get; private set; } = pointsOfDay;

    /// <summary>Points earned this week.</summary>
    public int weekendIntegral { get; private set; } = pointsOfWeek;

    /// <summary>Stores a task's progress. If the task has just been claimed, adds its points.</summary>
    /// <param name="serverId">0 to find the task by its row instead.</param>
    public void UpdateTaskInfo(long serverId, int cfgId, long status, QuestState state)
    {
        var existing = dailyTaskList.Find(task => serverId != 0 ? task.id == serverId : task.cfgID == cfgId);
        if (existing == null && serverId == 0) return;

        bool isJustClaimed = state == QuestStateReward && (existing == null || existing.state == QuestStateFinish);
        if (existing == null)
        {
            dailyTaskList.Add(TaskGameData.CreatNewTask(serverId, cfgId, status, state, QuestTypeDaily));
        }
        else
        {
            existing.state = state;
            existing.status = status;
        }

        if (!isJustClaimed || CH<CNewQuestCommon>.I(cfgId) is not { } row) return;

        dailyIntegral += row.QuestPoint;
        weekendIntegral += row.QuestPoint;
    }

    public void UpdateChestInfo(int chestId, DailyChestType state)
    {
        if (chestsList.Find(chest => chest.chestId == chestId) is { } chest)
            chest.state = state;
        else
            chestsList.Add(new Chest { chestId = chestId, state = state });
    }
}
