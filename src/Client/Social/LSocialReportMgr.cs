namespace Logic;

[Later("Social")]
public sealed class LSocialReportMgr : SessionIns<LSocialReportMgr>
{
    public void ReqBasicMsg() { }
}
