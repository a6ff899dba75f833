namespace Logic;

[Later("Map")]
public sealed class LMapMarkingMgr : Ins<LMapMarkingMgr>
{
    public void GetAllSign() { }
}
