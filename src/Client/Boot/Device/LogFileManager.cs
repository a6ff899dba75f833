namespace Script.Logo;

/// <summary>A plain log of lines in numbered files. Set <see cref="Path"/> and call <see cref="StartNewFile"/> before the first line.</summary>
public static class LogFileManager
{
    const int LinesPerFile = 10_000;

    static string _logFileName = "";
    static StreamWriter? _sw;
    static int _logFileCount;

    /// <summary>The folder of the files.</summary>
    public static string Path { get; set; } = "";

    /// <summary>The next line opens file 0 of a new run.</summary>
    public static void StartNewFile()
    {
        CloseFile();
        _logFileName = $"{Path}/{Clock.UtcNow.ToLocalTime().Ticks}-";
        _logFileCount = 0;
    }

    public static void LogFile(string s, bool newLine, bool flush)
    {
        if (_sw == null)
        {
            Directory.CreateDirectory(Path);
            _sw = new StreamWriter($"{_logFileName}{_logFileCount / LinesPerFile}.log", append: true);
        }

        _sw.Write(newLine ? s + "\n" : s);
        if (flush) _sw.Flush();
        if (++_logFileCount % LinesPerFile == 0) CloseFile();
    }

    /// <summary>One line, with a comma after each value.</summary>
    public static void LogFile(params object?[] values) => LogFile(Line(values), newLine: true, flush: false);

    /// <inheritdoc cref="LogFile(object[])"/>
    public static void LogFileAndFlush(params object?[] values) => LogFile(Line(values), newLine: true, flush: true);

    public static void CloseFile()
    {
        _sw?.Dispose();
        _sw = null;
    }

    /// <summary>Deletes the logs that are empty or older than this.</summary>
    public static void CleanOldFiles(TimeSpan timeAgo)
    {
        if (!Directory.Exists(Path)) return;

        foreach (var file in new DirectoryInfo(Path).GetFiles("*.log"))
            if (file.Length == 0 || Clock.UtcNow - file.CreationTimeUtc > timeAgo) GameFileUtil.TryDelete(file.FullName);
    }

    static string Line(object?[] values) => string.Concat(values.Select(value => FormattableString.Invariant($"{value},")));
}
