namespace Logic;

[Later("Alliance")]
public sealed class AllianceMobilizeMgr : Ins<AllianceMobilizeMgr>
{
    public void InitData() { }
    public void UnInitData() { }
}
