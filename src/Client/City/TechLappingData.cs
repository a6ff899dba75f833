namespace Game.Data;

[Later("City")]
public sealed class TechLappingData
{
    public void Init() { }
    public void Dispose() { }
    public void UpdateTask(TechQuest? quests) { }
    public void UpdateTechQuestData(TechQuestChangeNtf notice) { }
}
