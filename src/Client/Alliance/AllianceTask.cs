namespace Game.Data;

[Later("Alliance")]
public sealed record AllianceTask(List<R8Quest> dailyTaskList, List<Chest> chestsList, int dailyIntegral, int weekendIntegral)
{
    public AllianceTask() : this([], [], 0, 0) { }

    public void UpdateTaskInfo(long serverId, int cfgId, long status, QuestState state) { }
    public void UpdateChestInfo(int chestId, DailyChestType state) { }
}
