namespace UI;

public sealed class UIAllianceTaskData
{
    public List<Chest> chests = [];
    public List<R8Quest> quests = [];
}
