using System.Reflection;
using System.Runtime;
using GameState;
using LocalServer;
using Script.Logo;

namespace Launcher;

static class Program
{
    /// <summary>In seconds from the start: an unseen game saves its picture then, or later if it is still loading.</summary>
    const float UnseenSeconds = 14;

    /// <summary>In seconds, from the end of a long loading to the picture.</summary>
    const float SecondsAfterLoading = 5;

    /// <summary>In seconds from the start: the picture waits no longer for the loading.</summary>
    const float LongestLoading = 60;

    /// <summary>In seconds from the start: a game that loses the graphics driver sooner would probably do so again and again.</summary>
    const float SteadyTime = 60;

    /// <summary>A phone can afford 30. On a desktop a mouse leads the camera, which limps at so few.</summary>
    const int FramesASecond = 60;

    /// <summary>The folder with content/ in it. Without one it's the program's own, and the player is told what is missing there.</summary>
    public static string Home { get; } = FindHome();

    static string ContentFolder => Path.Combine(Home, "content");
    static string Title => Skeln.BuildSettings.Get("game_title");

    /// <summary>Null until the options are read.</summary>
    static string? dataFolder;

    static int Main(string[] arguments)
    {
        AppDomain.CurrentDomain.UnhandledException += (_, crash) => EndBy((Exception)crash.ExceptionObject);
        TaskScheduler.UnobservedTaskException += (_, forgotten) => Log.Error(forgotten.Exception);

        Options options;
        try
        {
            options = Options.Parse(arguments);
        }
        catch (FormatException wrong)
        {
            Tell($"{wrong.Message} --help lists the options.");
            return 2;
        }

        dataFolder = options.DataFolder;
        if (options.Command == Command.Help)
        {
            Tell(Options.Help, isFault: false);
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
            FirstPicture = "Art/scene/loading",
            Icon = "Art/ui/emblem.svg",
            Wing = "Art/scene/wing.svg",
            OpenHand = "Art/ui/hand-open.svg",
            ClosedHand = "Art/ui/hand-closed.svg",
            Height = options.Height,
            StartLink = options.Development ? "env=dev" : "",
        };

    static int Play(Options options, HostOptions host)
    {
        if (!IsOfOneVersion())
        {
            Tell($"The game's files come from two versions. Unpack or copy its whole folder again: {Home}");
            return 1;
        }

        if (!TryPrepareFolder(options.DataFolder, out var claim)) return 1;

        using var held = claim;
        if (held == null)
        {
            Tell($"The game is running already, with its data in {options.DataFolder}. --data names another folder, for another player.");
            return 1;
        }

        // Other cores compile ahead what the last start has needed.
        ProfileOptimization.SetProfileRoot(options.DataFolder);
        ProfileOptimization.StartProfile("start.profile");
        return OpenAndRun(options, host);
    }

    static int OpenAndRun(Options options, HostOptions host)
    {
        bool isGame = options.Scene == null;
        Host.Open(isGame ? host with { Meanwhile = Startup.Prepare } : host);
        if (options.FirstPicture)
        {
            Console.WriteLine("First picture");
            Host.Close();
            return 0;
        }

        Skeln.GameQuality.LockMaxFPS_Height = FramesASecond;

        // The server gets ready while the first picture is drawn, not before, or it would hold that up. The boot asks for it in the second
        // frame.
        var starting = Task.Run(() => isGame ? Servers.Choose(options, ContentFolder) : null);
        bool hasAllFiles = ShowFirstScene(options.Scene);
        bool goesOn = Host.Step();
        using var server = WaitFor(starting, out string? fault);
        if (!hasAllFiles) fault ??= $"Some of the game's files are missing or damaged. Unpack or copy its whole folder again: {Home}";
        if (server != null && options.Join == null) Public.PlatformInfo.I.ReturnAs(server.Devices);
        if (fault == null && goesOn) Run(options, server);
        fault ??= ReasonToEnd(server);

        Host.Close();
        if (fault == null) return 0;

        Tell(fault);
        return 1;
    }

    /// <returns>False when the game lacks files that it needs.</returns>
    static bool ShowFirstScene(string? scene)
    {
        if (scene == null) return Startup.Run();

        Startup.ShowAlone(scene);
        return true;
    }

    /// <summary>Why the game has ended by itself. Null if the player has ended it, or if it starts anew.</summary>
    static string? ReasonToEnd(LocalHost? server)
    {
        if (server?.IsOvertaken == true)
        {
            return "The saved game was changed from outside: it was played on at another computer, or a backup was put in its place. "
                + "This game has ended, so that nothing of that is lost. Start it again to go on from there.";
        }

        if (!Host.HasLostDriver) return null;

        if (Clock.RealTime < SteadyTime)
            return "The graphics driver has restarted, and the game had to end. Nothing is lost: start it again to go on from there.";

        Relaunch.Request();
        return null;
    }

    /// <summary>Runs until the player ends the game. An unseen one ends by itself when it has saved its picture.</summary>
    static void Run(Options options, LocalHost? server)
    {
        bool isKept = false;
        float pictureTime = UnseenSeconds;
        while (Host.Step() && server?.IsOvertaken != true)
        {
            bool isLoading = options.Scene == null && GSSwitchMgr.CurrentState is not GSGamePlay { IsReady: true };
            if (!isLoading && !isKept)
            {
                KeepGame();
                isKept = true;
            }

            if (!options.Unseen) continue;

            if (isLoading && Clock.RealTime < LongestLoading)
                pictureTime = MathF.Max(UnseenSeconds, Clock.RealTime + SecondsAfterLoading);
            if (Clock.RealTime < pictureTime) continue;

            string picture = Path.Combine(Home, "artifacts", "screen.png");
            Host.SavePicture(picture);
            Console.WriteLine($"There is no screen. This is what the game showed: {picture}");
            return;
        }
    }

    /// <summary>
    /// Reads all that the game may need later on. It goes on while a player unpacks or pulls an update over it, or deletes its folder, and
    /// would otherwise mix both versions, or end at the first library that is gone. Nobody waits for it, nor is anything lost if it fails.
    /// </summary>
    static void KeepGame()
    {
        Task.Run(() => KeptFiles.Keep(ContentFolder));
        Task.Run(() => LoadLibraries(Assembly.GetExecutingAssembly(), []));
    }

    /// <summary>Loads what this one refers to, what that refers to, and so on.</summary>
    static void LoadLibraries(Assembly user, HashSet<string> known)
    {
        foreach (var library in user.GetReferencedAssemblies())
            if (known.Add(library.FullName)) LoadLibraries(Assembly.Load(library), known);
    }

    /// <param name="fault">Why the game can't begin; null if it can.</param>
    /// <returns>The local server, if this program runs one.</returns>
    static LocalHost? WaitFor(Task<LocalHost?> starting, out string? fault)
    {
        fault = null;
        try
        {
            return starting.GetAwaiter().GetResult();
        }
        catch (Exception refusal) when (refusal is IOException or LaterFileException)
        {
            fault = $"The game can't start its local server. {refusal.Message}";
            return null;
        }
    }

    /// <summary>Null if another game has the folder. It waits for two seconds, since the last game may be just ending.</summary>
    static FileStream? Claim(string dataFolder)
    {
        string file = Path.Combine(dataFolder, "playing.lock");
        for (int tries = 0; tries < 20; tries++)
        {
            if (SafeFile.TryClaim(file) is { } claim) return claim;

            Thread.Sleep(100);
        }

        return SafeFile.TryClaim(file);
    }

    /// <summary>
    /// Whether program and content belong to the same release. Windows replaces no program that is running, so whoever unpacks an update
    /// meanwhile has the new content with the old program.
    /// </summary>
    static bool IsOfOneVersion()
    {
        var notes = Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>();
        string? stamp = notes.FirstOrDefault(note => note.Key == "Stamp")?.Value;
        string file = Path.Combine(ContentFolder, "stamp.txt");
        return stamp == null || (File.Exists(file) && File.ReadAllText(file).Trim() == stamp);
    }

    /// <summary>Makes the data folder, and tells the player when nothing can be kept there, or when his settings can't be read.</summary>
    /// <param name="claim">Null also when another game has the folder.</param>
    static bool TryPrepareFolder(string dataFolder, out FileStream? claim)
    {
        claim = null;
        try
        {
            if (!Directory.Exists(dataFolder)) SafeFile.OwnFolder(dataFolder);
            string probe = Path.Combine(dataFolder, $"probe.{Environment.ProcessId}");
            SafeFile.Write(probe, "?");
            File.Delete(probe);

            // Without the settings the server would take the player for a new one.
            foreach (string settings in Directory.GetFiles(dataFolder, "*.json")) SafeFile.Read(settings);
            claim = Claim(dataFolder);
            return true;
        }
        catch (IOException refusal)
        {
            Tell($"The game can't keep its data in {dataFolder}; --data names another folder. {refusal.Message}");
            return false;
        }
    }

    /// <summary>Called on any thread. The log comes first, since a box waits for the player.</summary>
    static void EndBy(Exception fault)
    {
        if (dataFolder != null) Logger.LogManager.EndBy(fault, dataFolder);

        // Of an aggregate, the first call gives only what it holds.
        if (fault.GetBaseException().GetBaseException() is (DllNotFoundException or PlatformNotSupportedException) and var lack)
        {
            string help = OperatingSystem.IsLinux() ? "README.txt names the packages." : "Unpack or copy the game's whole folder again.";
            string cause = lack.Message.Contains("GLIBC_")
                ? "This Linux is too old for the game, which needs one from 2022 or later."
                : $"This system lacks a library that the game needs. {help}";
            Tell($"{cause} {lack.Message}");
            Environment.Exit(1);
        }

        // With a console, the runtime says so itself.
        if (!App.HasConsole) Tell($"The game has come to a sudden end. {fault}");
    }

    static void Tell(string text, bool isFault = true) => App.Tell(Title, text, isFault);

    static string FindHome()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content"))) return folder.FullName;

        return AppContext.BaseDirectory;
    }
}
