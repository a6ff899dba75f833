namespace UI;

[Later("Common UI")]
public static class TaskUtils
{
    /// <summary>Opens the screen where the quest is done.</summary>
    public static void GoTo(CChapterQuest? taskData) { }
    public static void JumpShop(ShopTabEnum type, bool isScrollEnd) { }
    public static void JumpToWorld(int worldShowType, int selectIndex) { }
}
