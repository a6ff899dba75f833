using System.Net;
using System.Net.Sockets;
using Net.Tcp.Server;

namespace Logger;

/// <summary>Writes log lines from any thread to a daily file and to the log viewers on this machine.</summary>
public static class LogManager
{
    public const int DefaultLogPort = 21001;

    static LogWriter? logWriter;
    static TCPServer? server;

    public static string Folder => Path.Combine(Folders.Data, "log");
    public static int Port { get; private set; }

    /// <summary>The developer whose personal log lines are written.</summary>
    public static PROGRAMMER filterProgrammerName
    {
        get => D.Programmer;
        set => D.Programmer = value;
    }

    /// <summary>True logs everything, false only errors.</summary>
    public static bool ShowLogger
    {
        get;
        set
        {
            field = value;
            D.SetLogLevel(value ? LogLevel.Log : LogLevel.Error);
        }
    }

    /// <summary>Starts the log, unless it is already running.</summary>
    /// <param name="port">0 uses any free port.</param>
    public static void Initialize(int port = DefaultLogPort)
    {
        if (logWriter != null) return;

        logWriter = new LogWriter(Folder);
        Log.Written += Write;
        App.Quitting += Release;
        OpenLoggerPort(port);
    }

    /// <summary>Logs the exception that crashed the program, from any thread. Only returns after the line has been written.</summary>
    /// <param name="dataFolder">Folder in which to create the log folder if no log is running.</param>
    public static void LogCrash(Exception fault, string dataFolder)
    {
        if (logWriter == null)
        {
            logWriter = new LogWriter(Path.Combine(dataFolder, "log"));
            Log.Written += Write;
        }

        Log.Error(fault);
        logWriter.Release();
    }

    /// <summary>Writes all pending lines, then closes the file and the port.</summary>
    public static void Release()
    {
        Log.Written -= Write;
        App.Quitting -= Release;
        logWriter?.Release();
        server?.Stop();
        logWriter = null;
        server = null;
    }

    /// <summary>Adds the commands that the connected viewers have sent since the last call.</summary>
    public static void ReadCommands(List<string> list) => LogActor.LoadMessages(list);

    static void OpenLoggerPort(int port)
    {
        Port = port;

        // Without a private key, the key exchange is impossible, so no port is opened.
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
