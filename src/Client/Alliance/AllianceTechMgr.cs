namespace Logic;

[Later("Alliance")]
public sealed class AllianceTechMgr : SessionIns<AllianceTechMgr>
{
    public void InitData() { }
    public void ReqTech() { }
}
