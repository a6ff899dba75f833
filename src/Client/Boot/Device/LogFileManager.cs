namespace Script.Logo;

/// <summary>
/// Writes a plain-text log to numbered files. Set <see cref="Path"/> and call <see cref="StartNewFile"/> before the first line.
/// </summary>
public static class LogFileManager
{
    const int LinesPerFile = 10_000;

    static string logFileName = "";
    static StreamWriter? writer;
    static int lineCount;

    /// <summary>The folder of the files.</summary>
    public static string Path { get; set; } = "";

    /// <summary>Starts a new log. The next line creates its file 0.</summary>
    public static void StartNewFile()
    {
        CloseFile();
        logFileName = $"{Path}/{Clock.UtcNow.ToLocalTime().Ticks}-";
        lineCount = 0;
    }

    public static void LogFile(string s, bool newLine, bool flush)
    {
        if (writer == null)
        {
            Directory.CreateDirectory(Path);
            writer = new StreamWriter($"{logFileName}{lineCount / LinesPerFile}.log", append: true);
        }

        writer.Write(newLine ? s + "\n" : s);
        if (flush) writer.Flush();
        if (++lineCount % LinesPerFile == 0) CloseFile();
    }

    /// <summary>Writes one line, with a comma after each value.</summary>
    public static void LogFile(params object?[] values) => LogFile(Line(values), newLine: true, flush: false);

    /// <inheritdoc cref="LogFile(object[])"/>
    public static void LogFileAndFlush(params object?[] values) => LogFile(Line(values), newLine: true, flush: true);

    public static void CloseFile()
    {
        writer?.Dispose();
        writer = null;
    }

    /// <summary>Deletes log files that are empty or older than the given time.</summary>
    public static void CleanOldFiles(TimeSpan timeAgo)
    {
        if (!Directory.Exists(Path)) return;

        foreach (var file in new DirectoryInfo(Path).GetFiles("*.log"))
        {
            if (file.Length == 0 || Clock.UtcNow - file.CreationTimeUtc > timeAgo)
                GameFileUtil.TryDelete(file.FullName);
        }
    }

    static string Line(object?[] values) => string.Concat(values.Select(value => FormattableString.Invariant($"{value},")));
}
