namespace Logic;

[Later("Activity")]
public sealed class ActivityMgr : Ins<ActivityMgr>
{
    public void Init() { }
    public void DeInit() { }
    public bool OpenKingTreasureSecondDayPageMark { get; set; }
    public Activity? GetActivityByCfgId(int cfgId) => null;
}
