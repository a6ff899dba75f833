using System.Reflection;
using System.Runtime;
using GameState;
using LocalServer;
using Script.Logo;

namespace Launcher;

static class Program
{
    /// <summary>
    /// When a game started with --unseen saves its screenshot, in seconds from the start. It waits longer if it is still loading.
    /// </summary>
    const float PictureDelay = 14;

    /// <summary>Delay between the end of a long loading phase and the screenshot, in seconds.</summary>
    const float SecondsAfterLoading = 5;

    /// <summary>This many seconds after the start, the screenshot is saved even if the game is still loading.</summary>
    const float MaxLoadingTime = 60;

    /// <summary>
    /// If the graphics driver is lost within this many seconds of the start, the game isn't restarted, as it would probably keep failing.
    /// </summary>
    const float MinUptimeForRestart = 60;

    /// <summary>At the client's default of 30, moving the camera with the mouse visibly stutters.</summary>
    const int FramesPerSecond = 60;

    /// <summary>The folder that contains content/, or the program's own folder if there is none.</summary>
    public static string Home { get; } = FindHome();

    static string ContentFolder => Path.Combine(Home, "content");
    static string Title => Skeln.BuildSettings.Get("game_title");

    /// <summary>Null until the command line is parsed.</summary>
    static string? dataFolder;

    static int Main(string[] arguments)
    {
        AppDomain.CurrentDomain.UnhandledException += (_, crash) => ExitWithError((Exception)crash.ExceptionObject);
        TaskScheduler.UnobservedTaskException += (_, forgotten) => Log.Error(forgotten.Exception);

        Options options;
        try
        {
            options = Options.Parse(arguments);
        }
        catch (FormatException wrong)
        {
            ShowMessage($"{wrong.Message} For a list of options, use --help.");
            return 2;
        }

        dataFolder = options.DataFolder;
        if (options.Command == Command.Help)
        {
            ShowMessage(Options.Help, isFault: false);
            return 0;
        }

        var host = HostFor(options);
        int result = options.Command switch
        {
            Command.Play => Play(options, host),
            Command.Pack => UpdateTools.Pack(ContentFolder, options.Arguments[0]),
            Command.Survey => UpdateTools.Survey(options.Arguments is [var folder, ..] ? folder : ContentFolder),
            Command.Sign => UpdateTools.Sign(options.Arguments[0], options.Arguments[1], options.Arguments[2]),
            _ => TemplateTools.Run(options, host),
        };
        Relaunch.StartIfRequested(once: "--later");
        return result;
    }

    static HostOptions HostFor(Options options) =>
        new(options.Bundles ?? ContentFolder, options.DataFolder, FirstScene: "", [Assembly.Load("Client")])
        {
            Title = () => Title,
            SplashPicture = "Art/scene/loading",
            Icon = "Art/ui/emblem.svg",
            Wing = "Art/scene/wing.svg",
            OpenHand = "Art/ui/hand-open.svg",
            ClosedHand = "Art/ui/hand-closed.svg",
            Height = options.Height,
            StartLink = options.Development ? "env=dev" : "",
        };

    static int Play(Options options, HostOptions host)
    {
        if (!HasMatchingVersions())
        {
            ShowMessage($"The game's files are from different versions. Please unpack or copy the whole folder again: {Home}");
            return 1;
        }

        if (!TryPrepareFolder(options.DataFolder, out var claim)) return 1;

        using var held = claim;
        if (held == null)
        {
            ShowMessage($"The game is already running with the data in {options.DataFolder}. "
                + "To play as someone else, choose another folder with --data.");
            return 1;
        }

        // Compiles the methods used by the last start ahead of time, on other cores.
        ProfileOptimization.SetProfileRoot(options.DataFolder);
        ProfileOptimization.StartProfile("start.profile");
        return OpenAndRun(options, host);
    }

    static int OpenAndRun(Options options, HostOptions host)
    {
        bool isGame = options.Scene == null;
        Host.Open(isGame ? host with { StartupWork = Startup.Prepare } : host);
        if (options.FirstPicture)
        {
            Console.WriteLine("First picture");
            Host.Close();
            return 0;
        }

        Skeln.GameQuality.LockMaxFPS_Height = FramesPerSecond;

        // The server starts alongside the first frame. Starting it earlier would delay the loading picture, and the boot code needs it in
        // the second frame.
        var starting = Task.Run(() => isGame ? Servers.Choose(options, ContentFolder) : null);
        bool hasAllFiles = ShowFirstScene(options.Scene);
        bool goesOn = Host.Step();
        using var server = WaitFor(starting, out string? fault);
        if (!hasAllFiles)
            fault ??= $"Some of the game's files are missing or damaged. Please unpack or copy the whole folder again: {Home}";
        if (server != null && options.Join == null) Public.PlatformInfo.I.RestoreLastDevice(server.Devices);
        if (fault == null && goesOn) Run(options, server);
        fault ??= ReasonToEnd(server);

        Host.Close();
        if (fault == null) return 0;

        ShowMessage(fault);
        return 1;
    }

    /// <returns>False if the game's files are too damaged to show anything.</returns>
    static bool ShowFirstScene(string? scene)
    {
        if (scene == null) return Startup.Run();

        Startup.ShowStandalone(scene);
        return true;
    }

    /// <summary>
    /// Returns why the game had to close; null if there is nothing to tell the player. If the graphics driver was lost, the game restarts,
    /// unless it had only just started.
    /// </summary>
    static string? ReasonToEnd(LocalHost? server)
    {
        if (server?.IsOverwritten == true)
        {
            return "The saved game was changed by another program: it was played on another computer, or restored from a backup. "
                + "The game has closed to keep those changes. Start it again to continue from there.";
        }

        if (!Host.HasLostDriver) return null;

        if (Clock.RealTime < MinUptimeForRestart)
            return "The graphics driver has restarted, so the game had to close. Nothing is lost: start it again to continue.";

        Relaunch.Request();
        return null;
    }

    /// <summary>Runs the game until it ends. With --unseen, it ends once it has saved its screenshot.</summary>
    static void Run(Options options, LocalHost? server)
    {
        bool isPreloaded = false;
        float pictureTime = PictureDelay;
        while (Host.Step() && server?.IsOverwritten != true)
        {
            bool isLoading = options.Scene == null && GSSwitchMgr.CurrentState is not GSGamePlay { IsReady: true };
            if (!isLoading && !isPreloaded)
            {
                PreloadGame();
                isPreloaded = true;
            }

            if (!options.Unseen) continue;

            if (isLoading && Clock.RealTime < MaxLoadingTime)
                pictureTime = MathF.Max(PictureDelay, Clock.RealTime + SecondsAfterLoading);
            if (Clock.RealTime < pictureTime) continue;

            string picture = Path.Combine(Home, "artifacts", "screen.png");
            Host.SavePicture(picture);
            Console.WriteLine($"There is no screen. A screenshot of the game was saved in {picture}");
            return;
        }
    }

    /// <summary>
    /// Loads the game's files and libraries into memory. Players unpack or pull updates over a running game, or delete its folder,
    /// and it would otherwise mix both versions or crash at the first missing library. Runs in the background, and a failure does no harm.
    /// </summary>
    static void PreloadGame()
    {
        Task.Run(() => PreloadedFiles.Keep(ContentFolder));
        Task.Run(() => LoadLibraries(Assembly.GetExecutingAssembly(), []));
    }

    /// <summary>Loads all assemblies that this one references, directly or indirectly.</summary>
    static void LoadLibraries(Assembly user, HashSet<string> visited)
    {
        foreach (var library in user.GetReferencedAssemblies())
            if (visited.Add(library.FullName)) LoadLibraries(Assembly.Load(library), visited);
    }

    /// <param name="fault">Why the local server couldn't start; otherwise null.</param>
    /// <returns>The local server, if this program runs one.</returns>
    static LocalHost? WaitFor(Task<LocalHost?> starting, out string? fault)
    {
        fault = null;
        try
        {
            return starting.GetAwaiter().GetResult();
        }
        catch (Exception refusal) when (refusal is IOException or NewerFileException)
        {
            fault = $"The game can't start its local server. {refusal.Message}";
            return null;
        }
    }

    /// <summary>
    /// Locks the data folder. Retries for two seconds, as the last game may just be closing; null if another game keeps the lock.
    /// </summary>
    static FileStream? Claim(string dataFolder)
    {
        string file = Path.Combine(dataFolder, "playing.lock");
        for (int tries = 0; tries < 20; tries++)
        {
            if (SafeFile.TryLock(file) is { } claim) return claim;

            Thread.Sleep(100);
        }

        return SafeFile.TryLock(file);
    }

    /// <summary>
    /// Whether program and content belong to the same release. Windows doesn't overwrite a running program, so unpacking an update during a
    /// game leaves the old program with the new content.
    /// </summary>
    static bool HasMatchingVersions()
    {
        var notes = Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>();
        string? stamp = notes.FirstOrDefault(note => note.Key == "Stamp")?.Value;
        string file = Path.Combine(ContentFolder, "stamp.txt");
        return stamp == null || (File.Exists(file) && File.ReadAllText(file).Trim() == stamp);
    }

    /// <summary>Creates the data folder. Tells the player if it isn't writable or their settings can't be read.</summary>
    /// <param name="claim">Also null if another game uses the folder.</param>
    static bool TryPrepareFolder(string dataFolder, out FileStream? claim)
    {
        claim = null;
        try
        {
            if (!Directory.Exists(dataFolder)) SafeFile.CreatePrivateFolder(dataFolder);
            string probe = Path.Combine(dataFolder, $"probe.{Environment.ProcessId}");
            SafeFile.Write(probe, "?");
            File.Delete(probe);

            // If the settings can't be read, the game would crash later.
            foreach (string settings in Directory.GetFiles(dataFolder, "*.json")) SafeFile.Read(settings);
            claim = Claim(dataFolder);
            return true;
        }
        catch (IOException refusal)
        {
            ShowMessage($"The game can't save its data in {dataFolder}. Choose another folder with --data. {refusal.Message}");
            return false;
        }
    }

    /// <summary>Called on any thread. Writes the log first, since a message box blocks until the player closes it.</summary>
    static void ExitWithError(Exception fault)
    {
        if (dataFolder != null) Logger.LogManager.LogCrash(fault, dataFolder);

        // For an AggregateException, the first call only returns the exception inside it.
        if (fault.GetBaseException().GetBaseException() is (DllNotFoundException or PlatformNotSupportedException) and var lack)
        {
            string help = OperatingSystem.IsLinux()
                ? "The packages are listed in README.txt."
                : "Please unpack or copy the game's whole folder again.";
            string cause = lack.Message.Contains("GLIBC_")
                ? "This version of Linux is too old. The game needs one from 2022 or later."
                : $"This system lacks a library that the game needs. {help}";
            ShowMessage($"{cause} {lack.Message}");
            Environment.Exit(1);
        }

        // If there is a console, the runtime prints the exception itself.
        if (!App.HasConsole) ShowMessage($"The game has crashed. {fault}");
    }

    static void ShowMessage(string text, bool isFault = true) => App.ShowMessage(Title, text, isFault);

    static string FindHome()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content"))) return folder.FullName;

        return AppContext.BaseDirectory;
    }
}
