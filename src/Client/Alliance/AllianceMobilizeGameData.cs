namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceMobilizeGameData : SessionIns<AllianceMobilizeGameData>
{
    public int GetMobilizeRedCount() => 0;
    public void UpdateMobilizeData(MobilizeQuestInfo? info) { }
    public void UpdateSelfScore(long selfScore, long totalScore) { }
}
