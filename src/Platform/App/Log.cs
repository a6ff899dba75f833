using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Platform;

/// <summary>Writes lines to the console and to all listeners, with secrets masked. May be used on any thread.</summary>
public static partial class Log
{
    [ThreadStatic] static bool isNotifying;

    public static bool Enabled { get; set; } = true;

    /// <summary>The least urgent level that is written. Doesn't apply to exceptions.</summary>
    public static LogLevel Filter { get; set; } = LogLevel.Log;

    /// <summary>Passes level, text and, for errors, the call stack. Raised on the thread that writes.</summary>
    public static event Action<LogLevel, string, string>? Written;

    public static bool ToConsole { get; set; } = true;

    /// <summary>Matches the value in token=…, "password": "…" and the like, as found in URLs and server answers.</summary>
    [GeneratedRegex("""(?<=(token|password|secret|(client|private|api|access)_?key)("\s*:\s*"|=))[^\s"&,;]+""", RegexOptions.IgnoreCase)]
    private static partial Regex Secret { get; }

    public static void Info(string text) => Write(LogLevel.Log, text, "");
    public static void Warning(string text) => Write(LogLevel.Warning, text, "");
    public static void Error(string text) => Write(LogLevel.Error, text, new StackTrace(skipFrames: 1).ToString());

    public static void Error(Exception exception) => Write(
        LogLevel.Exception, $"{exception.GetType().Name}: {exception.Message}",
        $"{exception.InnerException}\n{exception.StackTrace}".Trim());

    static void Write(LogLevel level, string text, string stack)
    {
        if (!Enabled || level > Filter && level != LogLevel.Exception) return;

        text = Secret.Replace(text, "***");
        stack = Secret.Replace(stack, "***"); // It includes the messages of inner exceptions.
        if (ToConsole) Print(level, text, stack);

        // Listeners aren't called for what one of them logs itself.
        if (isNotifying) return;

        isNotifying = true;
        try
        {
            Written?.Invoke(level, text, stack);
        }
        finally
        {
            isNotifying = false;
        }
    }

    static void Print(LogLevel level, string text, string stack)
    {
        if (level == LogLevel.Log)
            Console.WriteLine(text);
        else
            Console.Error.WriteLine(level == LogLevel.Exception ? $"{text}\n{stack}" : $"{level}: {text}");
    }
}

public enum LogLevel { Error, Assert, Warning, Log, Exception }
