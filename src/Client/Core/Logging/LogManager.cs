using System.Net;
using System.Net.Sockets;
using Net.Tcp.Server;

namespace Logger;

/// <summary>Takes every line of the log, from any thread, to the file of the day and to the log viewers on this machine.</summary>
public static class LogManager
{
    public const int DefaultLogPort = 21001;

    static LogWriter? logWriter;
    static TCPServer? server;

    public static string Folder => Path.Combine(Folders.Data, "log");
    public static int Port { get; private set; }

    /// <summary>The programmer whose personal lines pass.</summary>
    public static PROGRAMMER filterProgrammerName
    {
        get => D.Programmer;
        set => D.Programmer = value;
    }

    /// <summary>Setting it lets every line through, or only the errors.</summary>
    public static bool ShowLogger
    {
        get;
        set
        {
            field = value;
            D.SetLogLevel(value ? LogLevel.Log : LogLevel.Error);
        }
    }

    /// <summary>Called at the program's start, before the first scene. A second call does nothing.</summary>
    /// <param name="port">0 takes any free one.</param>
    public static void Initialize(int port = DefaultLogPort)
    {
        if (logWriter != null) return;

        logWriter = new LogWriter(Folder);
        Log.Written += Write;
        App.Quitting += Release;
        OpenLoggerPort(port);
    }

    /// <summary>Logs the exception by which the program ends, from any thread. The file of the day has it before this returns.</summary>
    /// <param name="dataFolder">The folder for a log that has not begun yet.</param>
    public static void EndBy(Exception fault, string dataFolder)
    {
        if (logWriter == null)
        {
            logWriter = new LogWriter(Path.Combine(dataFolder, "log"));
            Log.Written += Write;
        }

        Log.Error(fault);
        logWriter.Release();
    }

    /// <summary>Writes what is still waiting and closes the file and the port.</summary>
    public static void Release()
    {
        Log.Written -= Write;
        App.Quitting -= Release;
        logWriter?.Release();
        server?.Stop();
        logWriter = null;
        server = null;
    }

    /// <summary>Appends what the viewers have sent since the last call.</summary>
    public static void ReadCommands(List<string> list) => LogActor.LoadMessages(list);

    static void OpenLoggerPort(int port)
    {
        Port = port;

        // Without a key in the settings there is no key exchange, and so no port.
        if (TCPServer.DefaultRsaKey == "") return;

        try
        {
            server = TCPServer.Create<LogActor>(IPAddress.Loopback, port, null);
            server.Start();
            Port = server.EndPoint.Port;
        }
        catch (SocketException e)
        {
            Log.Error(e);
        }
    }

    static void Write(LogLevel type, string message, string stackTrace)
    {
        var now = Clock.UtcNow.ToLocalTime();
        string text = $"{now:yyyy-MM-dd HH:mm:ss,fff} [{type}]: {message}\n{stackTrace}";
        logWriter?.WriteLog(text);
        LogActor.Broadcast(type, text);
    }
}
