/*
 * Keeps logs by name and routes messages to whichever is the default. Engine code calls the static
 * write and writeError, which check that the manager exists before they use it; the other logging
 * methods need an instance. A message is dropped when there is no default log.
 */
using static GameEngine.LogMessageLevel;

namespace GameEngine;

/// <summary>The engine's named logs. The engine itself only writes to the default one.</summary>
public sealed class LogManager : Singleton<LogManager>
{
    readonly OrderedDictionary<string, Log> logs = [];
    Log? defaultLog;

    /// <summary>The first log always becomes the default. Throws if the name is already used.</summary>
    public Log createLog(string name, bool defaultLog = false, bool debuggerOutput = true, bool suppressFileOutput = false)
    {
        var log = new Log(name, debuggerOutput, suppressFileOutput);
        // A duplicate name throws here, before the default is touched.
        logs.Add(name, log);
        if (defaultLog || this.defaultLog == null) this.defaultLog = log;
        return log;
    }

    public Log? getLog(string name)
    {
        // The notice has normal severity, so a default log still at LL_LOW drops it and the null
        // result is the only sign.
        if (!logs.TryGetValue(name, out var log))
            logMessage("Log not found. ", LML_NORMAL, "LogManager::getLog");
        return log;
    }

    public Log? getDefaultLog() => defaultLog;

    /// <summary>Returns the former default.</summary>
    public Log? setDefaultLog(Log? log)
    {
        var former = defaultLog;
        defaultLog = log;
        return former;
    }

    public void destroyLog(string name)
    {
        if (logs.Remove(name, out var log) && log == defaultLog) defaultLog = null;
        // The earliest created log that remains takes over. This also fills a default that
        // setDefaultLog had cleared.
        defaultLog ??= logs.Values.FirstOrDefault();
    }

    public void destroyLog(Log? log)
    {
        if (log == null)
            logMessage("Cannot destroy a null log.", LML_CRITICAL, "LogManager::destroyLog");
        else
            destroyLog(log.getName());
    }

    public void logMessage(string message, LogMessageLevel lml = LML_NORMAL, string src = "", bool maskDebug = false) =>
        defaultLog?.logMessage(message, lml, src, maskDebug);

    public void logMessage(LogMessageLevel lml, string message, string src = "", bool maskDebug = false) =>
        logMessage(message, lml, src, maskDebug);
    public void log(string message) => logMessage(message, LML_IMPORTANT);
    public void logError(string message) => logMessage(message, LML_CRITICAL);
    public void setLogDetail(LoggingLevel ll) => defaultLog?.setLogDetail(ll);

    public override void destroy()
    {
        foreach (var log in logs.Values) log.destroy();
        logs.Clear();
        defaultLog = null;
        base.destroy();
    }

    /// <summary>
    /// Sent with normal severity, so it appears only once the default log's detail is at least
    /// LL_NORMAL.
    /// </summary>
    internal static void write(string message)
    {
        if (exists()) getSingletonPtr().logMessage(message);
    }

    /// <summary>Also works without an engine.</summary>
    internal static void writeError(string message, string src = "")
    {
        // The platform is the fallback for a missing manager, not for a missing default log.
        if (exists())
            getSingletonPtr().logMessage(message, LML_CRITICAL, src);
        else
            Platform.Log.Error(message);
    }
}
