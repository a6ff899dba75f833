namespace Logic;

[Later("Activity")]
public sealed class RankNewMgr : Ins<RankNewMgr>
{
    public void InitData() { }
    public void UninitData() { }
}
