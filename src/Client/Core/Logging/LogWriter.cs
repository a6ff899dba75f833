using System.Collections.Concurrent;

namespace Logger;

/// <summary>Appends to the file of the day on which it was made, in order and on a thread of its own: nobody waits for the disk.</summary>
sealed class LogWriter
{
    /// <summary>Null ends the file.</summary>
    readonly BlockingCollection<string?> lines = [];

    readonly Thread? worker;

    /// <summary>If the file can't be opened, that is logged and all lines are dropped.</summary>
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
            catch (Exception refusal) when (SafeFile.IsRefusal(refusal))
            {
                // The line is lost. To log that would only make another one, and whatever isn't caught here ends the program.
            }
        }

        file.Dispose();
    }
}
