using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.ExceptionServices;
using Cfg.H;
using Xunit;

namespace Testing;

/// <summary>The only engine thread of a test process. Tests take turns on it, each in an empty world with an empty data folder.</summary>
public static class Stage
{
    /// <summary>
    /// Seconds of real time to wait for other threads and processes. A busy machine can take ten times as long as an idle one.
    /// </summary>
    public const float RealTimeout = 180;

    /// <summary>
    /// Another screen size for all tests, for example SCREEN=1920x1080. Their pictures then show how each window looks on it.
    /// </summary>
    static readonly Rect? screen =
        Environment.GetEnvironmentVariable("SCREEN")?.Split('x').Select(int.Parse).ToArray() is [var width, var height]
            ? Window.Fit(new(width, height)) : null;

    /// <summary>The frame time of all tests, set for example with FRAMES=60. It must not affect anything that a player sees.</summary>
    static readonly float defaultFrameTime = 1f / int.Parse(Environment.GetEnvironmentVariable("FRAMES") ?? "30");

    static readonly BlockingCollection<Action> turns = [];
    static readonly AsyncLocal<ConcurrentQueue<LogLine>?> log = new();
    static readonly Assembly[] classes = FindClasses();

    /// <summary>The client's initial static state, which is restored after each test that plays the whole program.</summary>
    static StaticState? clientStatics;

    static Stage()
    {
        Log.ToConsole = false;
        Log.Written += (level, text, stack) => log.Value?.Enqueue(new(level, text, stack));
        new Thread(RunTurns) { IsBackground = true, Name = "Engine" }.Start();
    }

    /// <summary>The length of each frame in seconds. A test can change it for itself.</summary>
    public static float FrameTime { get; set; } = defaultFrameTime;

    /// <summary>Everything that this test has logged so far.</summary>
    public static IReadOnlyList<LogLine> Logged => [.. log.Value!];

    /// <summary>Runs a test on the engine thread. It fails if it logs an error and doesn't take it with <see cref="TakeErrors"/>.</summary>
    /// <param name="window">Only needed to look at pixels.</param>
    /// <param name="content">A content folder to use instead of the game's.</param>
    /// <param name="data">An existing data folder, which is kept.</param>
    public static void Run(Action test, bool window = false, string? content = null, string? data = null)
    {
        if (window) RequireScreen();
        OnEngineThread(() => RunInFreshWorld(test, window, content ?? Repo.Content, data));
    }

    /// <summary>Skips the test if this machine can't show a window.</summary>
    public static void RequireScreen() => Assert.SkipWhen(
        OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or ""
            && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "",
        "It needs a screen. ./test provides a virtual one.");

    /// <summary>
    /// Runs work on the thread that owns the window, and waits for it. For callers that open and close the host themselves.
    /// </summary>
    public static void OnEngineThread(Action work)
    {
        ExceptionDispatchInfo? failure = null;
        using var done = new ManualResetEventSlim();
        turns.Add(() =>
        {
            try
            {
                work();
            }
            catch (Exception exception)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
            }

            done.Set();
        });
        done.Wait();
        failure?.Throw();
    }

    public static void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++) Host.Step(FrameTime);
    }

    /// <summary>Steps frames for the given number of seconds of the clock's real time.</summary>
    public static void Pass(float seconds) => Step((int)MathF.Ceiling(seconds / FrameTime - .001f));

    /// <summary>
    /// Steps frames until the condition holds, and gives other threads time to work. Fails after the given number of seconds of real time.
    /// </summary>
    public static void Until(Func<bool> condition, float seconds = RealTimeout)
    {
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        while (!condition())
        {
            Assert.True(Environment.TickCount64 < end, $"Timed out.\n{string.Join('\n', Logged.Where(line => line.IsError))}");
            Step();
            Thread.Sleep(1);
        }
    }

    /// <summary>Returns the errors logged so far, and marks them as expected.</summary>
    /// <param name="text">Only takes errors with exactly this text.</param>
    public static string[] TakeErrors(string? text = null)
    {
        var errors = Logged.Where(line => line is { IsError: true, Taken: false } && (text == null || line.Text == text)).ToArray();
        foreach (var error in errors) error.Taken = true;
        return [.. errors.Select(error => error.Text)];
    }

    /// <summary>
    /// Closes the world and opens an empty one with the same data folder. The client's static fields are reset, as in a new process.
    /// </summary>
    public static void Reopen()
    {
        var options = Host.Options;
        Host.Clear();
        clientStatics?.Restore();
        Host.Open(options);
    }

    static void RunTurns()
    {
        foreach (var turn in turns.GetConsumingEnumerable()) turn();
    }

    static void RunInFreshWorld(Action test, bool window, string content, string? data)
    {
        using var empty = data == null ? new TempFolder() : null;
        log.Value = [];
        Log.Enabled = true;
        Log.Filter = LogLevel.Log;
        FrameTime = defaultFrameTime;
        Dice.Seed(1);
        TableSet.Current = new TableSet(new FolderTableSource(content));
        try
        {
            Host.Open(new(content, data ?? empty!.Path, FirstScene: "", classes, window)
            {
                IsStepped = true,
                PicturesFolder = content == Repo.Content ? Path.Combine(Repo.Artifacts, "pictures") : null,
                Width = (int?)screen?.Width,
                Height = (int?)screen?.Height,
            });
            if (screen != null && window)
                Window.SetWing(Content.Load<Picture>("Art/scene/wing.svg")!.Drawing!);
            if (IsInProgramFolder("Game.dll")) clientStatics ??= new StaticState(classes[0]);
            test();
        }
        finally
        {
            Host.Clear();
            clientStatics?.Restore();
        }

        var errors = Logged.Where(line => line is { IsError: true, Taken: false }).ToArray();
        Assert.True(errors.Length == 0, $"Errors were logged:\n{string.Join('\n', errors.Take(10))}");
    }

    /// <summary>Returns the assemblies that contain components: the tests' own, and the client if the tests use it.</summary>
    static Assembly[] FindClasses()
    {
        var tests = Assembly.GetEntryAssembly()!;
        return IsInProgramFolder("Client.dll") ? [Assembly.Load("Client"), tests] : [tests];
    }

    static bool IsInProgramFolder(string file) => File.Exists(Path.Combine(AppContext.BaseDirectory, file));
}

public sealed record LogLine(LogLevel Level, string Text, string Stack)
{
    public bool IsError => Level is LogLevel.Error or LogLevel.Assert or LogLevel.Exception;

    internal bool Taken { get; set; }

    public override string ToString() => $"{Text}\n{Stack}";
}
