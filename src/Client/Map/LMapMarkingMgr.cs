namespace Logic;

[Later("Map")]
public sealed class LMapMarkingMgr : SessionIns<LMapMarkingMgr>
{
    public void GetAllSign() { }
}
