namespace Logic;

[Later("Activity")]
public sealed class ActivityMgr : Ins<ActivityMgr>
{
    public void Init() { }
    public void DeInit() { }
    public bool OpenKingTreasureSecondDayPageMark { get; set; }
    public Activity? GetActivityByCfgId(int cfgId) => null;
    public int ActiveActCount => 0;
    public int GetRedNum() => 0;
}
