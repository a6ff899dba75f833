namespace Game.Data;

[Later("Alliance")]
public sealed class MobilizeTask(List<R8Quest> questList)
{
    public List<MobilizeData> mobilizeQuests { get; } = [.. questList.Select(quest => new MobilizeData(quest))];

    public void UpdateMobilizeTask(long serverId, int cfgId, long status, QuestState state) { }
}

[Later("Alliance")]
public sealed record MobilizeData(R8Quest quest)
{
    public CMobilizationCommon? cfg => CH<CMobilizationCommon>.I(quest.cfgID);
}
