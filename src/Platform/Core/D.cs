using System.Diagnostics;
using System.Globalization;
using Platform;
using HostLog = Platform.Log;

namespace Skeln;

/// <summary>The game's access to the log, from any thread. Release builds omit all conditional calls, including their arguments.</summary>
public static class D
{
    /// <summary>While set, lines of the kind <see cref="LogKind.LK_Resource"/> are dropped.</summary>
    public static bool msIsResource = true;

    /// <summary>While set, lines of the kind <see cref="LogKind.LK_UI"/> are dropped.</summary>
    public static bool msIsUI = true;

    /// <summary>Keeps the log enabled, whatever is passed to <see cref="EnableHostLog"/>.</summary>
    public static bool ForceOpenLog;

    /// <summary>The author whose <see cref="PLog"/> lines are written.</summary>
    public static PROGRAMMER Programmer = PROGRAMMER.None;

    public static void Error(string msg) => HostLog.Error(msg);
    public static void Error(string format, params object?[] args) => HostLog.Error(Fill(format, args));
    public static void Error(Exception exception) => HostLog.Error(exception);

    [Conditional("DEBUG")]
    public static void Warning(string format, params object?[] args) => HostLog.Warning(Fill(format, args));

    [Conditional("DEBUG")]
    public static void Log(string format, params object?[] args) => HostLog.Info(Fill(format, args));

    [Conditional("DEBUG")]
    public static void Log(string msg, LogKind kind)
    {
        if (isValid(kind)) HostLog.Info(msg);
    }

    /// <summary>Documents an assumption. Does nothing, even if the condition is false.</summary>
    [Conditional("DEBUG")]
    public static void Assert(bool condition, string format, params object?[] args) { }

    /// <summary>Writes a developer's personal line if <see cref="Programmer"/> is set to them. Those of Dev9 are never written.</summary>
    public static void PLog(PROGRAMMER developer, string format, params object?[] args)
    {
        if (developer == Programmer && developer is >= PROGRAMMER.Dev1 and <= PROGRAMMER.Dev8)
            HostLog.Info($"[{developer}] {Fill(format, args)}");
    }

    public static bool isValid(LogKind kind) => kind switch
    {
        LogKind.LK_Resource => !msIsResource,
        LogKind.LK_UI => !msIsUI,
        _ => true,
    };

    /// <summary>Drops lines less severe than <paramref name="level"/>, but no exceptions.</summary>
    public static void SetLogLevel(LogLevel level) => HostLog.Filter = level;

    public static void EnableHostLog(bool enable) => HostLog.Enabled = enable || ForceOpenLog;

    static string Fill(string format, object?[]? args)
    {
        if (args is null or []) return format;

        try
        {
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (FormatException)
        {
            return $"{format} [{string.Join(", ", args)}]";
        }
    }
}

public enum LogKind { LK_None, LK_Resource, LK_UI }

/// <summary>The authors of personal log lines.</summary>
public enum PROGRAMMER { Dev1 = 1, Dev2, Dev3, Dev4, Dev5, Dev6, Dev7, Dev8, Dev9, None }
