using System.Collections.Concurrent;

namespace Logger;

/// <summary>Writes the log file of the day on which it was created. Uses a background thread, so callers don't wait for the disk.</summary>
sealed class LogWriter
{
    /// <summary>Pending lines. Null closes the file.</summary>
    readonly BlockingCollection<string?> lines = [];

    readonly Thread? worker;

    /// <summary>If the file can't be opened, this is logged and all lines are dropped.</summary>
    public LogWriter(string folder)
    {
        string name = $"log_{Clock.UtcNow.ToLocalTime():yyyyMMdd}.txt";
        try
        {
            Directory.CreateDirectory(folder);
            var file = new FileStream(Path.Combine(folder, name), FileMode.Append, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
            worker = new Thread(() => Write(file)) { IsBackground = true, Name = "Log" };
            worker.Start();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
        }
    }

    public void WriteLog(string msg)
    {
        if (worker != null) lines.Add(msg);
    }

    public void Release()
    {
        lines.Add(null);
        if (worker != Thread.CurrentThread) worker?.Join();
    }

    void Write(FileStream file)
    {
        while (lines.Take() is { } line)
        {
            try
            {
                file.Write(System.Text.Encoding.UTF8.GetBytes(line + "\n"));
            }
            catch (Exception refusal) when (SafeFile.IsFileError(refusal))
            {
                // The line is lost. Logging that would only cause another line, and an uncaught exception would crash the program.
            }
        }

        file.Dispose();
    }
}
