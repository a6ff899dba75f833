namespace Logic;

[Later("Social")]
public sealed class LSocialReportMgr : SessionIns<LSocialReportMgr>
{
    public void ReqBasicMsg() { }
    public bool IsPlayerBlocked(long playerId) => false;
    public void ReqBlockPlayer(long playerId) { }
    public void ReqCancelBlockPlayer(long playerId) { }
    public void ReportPlayer(long playerId, string name) { }
}
