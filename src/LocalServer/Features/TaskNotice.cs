namespace LocalServer;

static class TaskNotice
{
    /// <summary>The notice that tells how the task is now.</summary>
    public static QuestChangeNtf ToChange(this R8Quest task) =>
        new() { id = task.id, cfgID = task.cfgID, questType = task.questType, status = task.status, state = task.state };
}
