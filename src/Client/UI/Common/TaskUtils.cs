namespace UI;

[Later("Common UI")]
public static class TaskUtils
{
    /// <summary>Opens the screen where the quest is done.</summary>
    public static void GoTo(CChapterQuest? taskData) { }
}
