namespace Logic;

/// <summary>Lets the server turn the client's diagnostic logs on and off.</summary>
public sealed class LogMgr : Ins<LogMgr>
{
    public void Init() => MessageMgr.RegisterMsg<OpenLogNtf>(nameof(LogMgr), OnLogNtf);

    static void OnLogNtf(OpenLogNtf notice)
    {
        D.EnableHostLog(notice.open || D.ForceOpenLog);
        LogUtil.SetInternalLogEnable(notice.open);
    }
}
