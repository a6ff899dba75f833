namespace Platform;

/// <summary>Any thread.</summary>
public static class Log
{
    public static void Info(string text) { }
    public static void Warning(string text) { }
    public static void Error(string text) { }
    public static void Error(Exception exception) { }
    public static bool Enabled { get; set; }
    public static LogLevel Filter { get; set; }
    /// <summary>Level, text, call stack.</summary>
    public static event Action<LogLevel, string, string>? Written { add { } remove { } }
}

public enum LogLevel { Error, Assert, Warning, Log, Exception }
