namespace Game.Data;

[Later("City")]
public sealed class QuestGameData : SessionIns<QuestGameData>
{
    public void Init() { }
    public IReadOnlyList<Chest> Chests => [];
    public int DailyIntegral => 0;
    public int WeekendIntegral => 0;
}
