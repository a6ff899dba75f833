namespace Logic;

[Later("Activity")]
public sealed class ActivityMgr : Ins<ActivityMgr>
{
    public void Init() { }
    public void DeInit() { }
}
