namespace Logic;

[Later("Activity")]
public sealed class ActivityMgr : SessionIns<ActivityMgr>
{
    public void Init() { }
    public bool OpenKingTreasureSecondDayPageMark { get; set; }
    public Activity? GetActivityByCfgId(int cfgId) => null;
    public int ActiveActCount => 0;
    public int GetRedNum() => 0;
}
