namespace Skeln.SDebug;

/// <summary>A service for crash reports. The game itself brings none.</summary>
public abstract class Proxy(SDKDebug.Mode mode) : ServiceProxy<SDKDebug.Mode, Proxy>(mode)
{
    public abstract void Init(string appid, bool debugMode);
    public abstract void ReportException(string errName, string errMsg, string errStack);
    public abstract void ReportSystemException(Exception e, string extraMsg);
}
