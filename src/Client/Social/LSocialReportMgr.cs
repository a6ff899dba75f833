namespace Logic;

[Later("Social")]
public sealed class LSocialReportMgr : Ins<LSocialReportMgr>
{
    public void ReqBasicMsg() { }
}
