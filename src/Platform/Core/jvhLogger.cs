/*
 * Sends tagged lines to the host log through Write, which checks IsShow before formatting, so a
 * hidden message isn't converted to text. Callers compiled without DEBUG omit the three log calls
 * and their arguments.
 */
using System.Diagnostics;
using HostLog = Platform.Log;

namespace Skeln;

/// <summary>Writes development lines with a tag, so that they are easy to filter.</summary>
public static class jvhLogger
{
    const string jvhFormat = "#jvh# {0}";

    public static bool IsShow = true;
    public static bool Enabled => true;

    [Conditional("DEBUG")]
    public static void Log(object? msg) => Write(HostLog.Info, msg);

    [Conditional("DEBUG")]
    public static void LogWarning(object? msg) => Write(HostLog.Warning, msg);

    [Conditional("DEBUG")]
    public static void LogError(object? msg) => Write(HostLog.Error, msg);

    static void Write(Action<string> log, object? msg)
    {
        if (IsShow) log(string.Format(jvhFormat, msg));
    }
}
