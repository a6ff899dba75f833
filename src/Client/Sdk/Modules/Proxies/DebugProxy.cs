namespace Skeln.SDebug;

/// <summary>A crash reporting service. The game doesn't include one.</summary>
public abstract class Proxy(SDKDebug.Mode mode) : ServiceProxy<SDKDebug.Mode, Proxy>(mode)
{
    public abstract void Init(string appid, bool debugMode);
    public abstract void ReportException(string errName, string errMsg, string errStack);
    public abstract void ReportSystemException(Exception e, string extraMsg);
}
