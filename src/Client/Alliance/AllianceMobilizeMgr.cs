namespace Logic;

[Later("Alliance")]
public sealed class AllianceMobilizeMgr : SessionIns<AllianceMobilizeMgr>
{
    public void InitData() { }
    public bool IsCanOpenMobilize(bool showTips) => false;
    public void OpenAllianceAction(AllianceActionEnum tab) { }
}

public enum AllianceActionEnum { None, Task, Rank, Milestone }
