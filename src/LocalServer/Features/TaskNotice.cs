namespace LocalServer;

static class TaskNotice
{
    /// <summary>Returns the notice with the current state of the task.</summary>
    public static QuestChangeNtf ToChange(this R8Quest task) =>
        new() { id = task.id, cfgID = task.cfgID, questType = task.questType, status = task.status, state = task.state };
}
