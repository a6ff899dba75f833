/*
 * Filters messages by severity and detail, then hands each one that passes to the listeners and
 * afterwards to the platform. Listeners get the bare text and the log's name, while the platform
 * gets a line with time and source added.
 */
namespace GameEngine;

/// <summary>How detailed a log is.</summary>
public enum LoggingLevel { LL_LOW = 1, LL_NORMAL, LL_BOREME }

/// <summary>Severity of a message.</summary>
public enum LogMessageLevel { LML_TRIVIAL = 1, LML_NORMAL, LML_IMPORTANT, LML_CRITICAL }

public abstract class LogListener
{
    public abstract void messageLogged(string message, LogMessageLevel lml, bool maskDebug, string logName, bool skipThisMessage);
}

/// <summary>Passes messages of sufficient severity to its listeners and, with the schedule's time, to the platform.</summary>
public sealed class Log(string name, bool debugOutput, bool suppressFileOutput) : AllocatedObject
{
    const int LOG_THRESHOLD = 4;

    readonly List<LogListener> listeners = [];
    LoggingLevel logLevel = LoggingLevel.LL_LOW;
    bool timeStamp = true;

    public void logMessage(string message, LogMessageLevel lml = LogMessageLevel.LML_NORMAL, string src = "", bool maskDebug = false)
    {
        // Severity and detail must add up to 4. At LL_LOW (1) only LML_IMPORTANT (3) and
        // LML_CRITICAL (4) pass, at LL_NORMAL also LML_NORMAL, and at LL_BOREME even LML_TRIVIAL
        // (1 + 3).
        if ((int)lml + (int)logLevel < LOG_THRESHOLD) return;

        // A listener must not add or remove listeners while it handles a message, since changing
        // the list makes this loop throw.
        foreach (var listener in listeners)
            listener.messageLogged(message, lml, maskDebug, name, skipThisMessage: false);

        string time = Schedule.getSingletonPtr().getTime().ToString("yyyy/MM/dd HH:mm:ss");
        string source = src == "" ? "" : $" Function: {src}";
        Engine.platform.log($"[GE][{time}]{message}{source}", lml);
    }

    public string getName() => name;
    public bool isDebugOutputEnabled() => debugOutput;
    public void setDebugOutputEnabled(bool enabled) => debugOutput = enabled;
    public bool isFileOutputSuppressed() => suppressFileOutput;
    public bool isTimeStampEnabled() => timeStamp;
    public void setTimeStampEnabled(bool enabled) => timeStamp = enabled;
    public LoggingLevel getLogDetail() => logLevel;
    public void setLogDetail(LoggingLevel ll) => logLevel = ll;
    public void addListener(LogListener listener) => listeners.Add(listener);
    public void removeListener(LogListener listener) => listeners.Remove(listener);
}
