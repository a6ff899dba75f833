namespace Logic;

[Later("Alliance")]
public sealed class AllianceMobilizeMgr : Ins<AllianceMobilizeMgr>
{
    public void InitData() { }
    public void UnInitData() { }
    public bool IsCanOpenMobilize(bool showTips) => false;
    public void OpenAllianceAction(AllianceActionEnum tab) { }
}

public enum AllianceActionEnum { None, Task, Rank, Milestone }
