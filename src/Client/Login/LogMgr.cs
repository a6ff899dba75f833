namespace Logic;

[Later("Login")]
public sealed class LogMgr : Ins<LogMgr>
{
    public void Init() { }
}
