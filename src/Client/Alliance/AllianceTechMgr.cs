namespace Logic;

[Later("Alliance")]
public sealed class AllianceTechMgr : Ins<AllianceTechMgr>
{
    public void InitData() { }
    public void UnInitData() { }
}
