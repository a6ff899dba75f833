using Skeln.SDebug;

namespace Skeln;

/// <summary>Crash and exception reports.</summary>
public sealed class SDKDebug() : ProxyModule<SDKDebug.Mode, Proxy>("SDKDebug", 1)
{
    public enum Mode { Bugly }

    public static void Init(Mode mode, string appid, bool debugMode)
    {
        Log.Info($"SDKDebug Init with mode: {mode} debugMode: {debugMode}");
        Proxy.P(mode)?.Init(appid, debugMode);
    }

    public static void ReportException(Mode mode, string errName, string errMsg, string errStack) =>
        Proxy.P(mode)?.ReportException(errName, errMsg, errStack);
    public static void ReportSystemException(Mode mode, Exception e, string extraMsg) => Proxy.P(mode)?.ReportSystemException(e, extraMsg);
}
