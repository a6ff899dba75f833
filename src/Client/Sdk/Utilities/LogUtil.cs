using EngineLog = Platform.Log;

namespace Plorn.Utils;

/// <summary>Log of the platform's client library. Disabled by default.</summary>
public static class LogUtil
{
    const string Tag = "[sdkplorn]";
    const string SocketTag = "[socket]";

    static bool enableInternalLog;

    public static bool GetInternalLogEnable() => enableInternalLog;

    public static void SetInternalLogEnable(bool enable)
    {
        enableInternalLog = enable;
        EngineLog.Info(enable ? "enable sdkplorn log" : "disable sdkplorn log");
    }

    public static void Log(string message, string tag = "") => Write(EngineLog.Info, $"{Tag}{tag}: {message}");
    public static void LogSocket(string message) => Log(message, SocketTag);
    public static void LogWarning(string message) => Write(EngineLog.Warning, message);
    public static void LogError(string message) => Write(EngineLog.Error, message);

    static void Write(Action<string> write, string line)
    {
        if (enableInternalLog) write(line);
    }
}
