using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.ExceptionServices;
using Cfg.H;
using Xunit;

namespace Testing;

/// <summary>The one engine thread of a test process. Tests take turns on it, each in an empty world with an empty data folder.</summary>
public static class Stage
{
    /// <summary>
    /// Seconds of real time for what other threads and processes do. A busy machine takes ten times as long as a quiet one.
    /// </summary>
    public const float RealPatience = 180;

    /// <summary>Another screen for all tests, such as SCREEN=1920x1080: their pictures then show how each window looks on it.</summary>
    static readonly Rect? screen =
        Environment.GetEnvironmentVariable("SCREEN")?.Split('x').Select(int.Parse).ToArray() is [var width, var height]
            ? Window.Fit(new(width, height)) : null;

    /// <summary>For all tests, such as FRAMES=60. Nothing that a player sees may depend on it.</summary>
    static readonly float usualFrameTime = 1f / int.Parse(Environment.GetEnvironmentVariable("FRAMES") ?? "30");

    static readonly BlockingCollection<Action> turns = [];
    static readonly AsyncLocal<ConcurrentQueue<LogLine>?> log = new();
    static readonly Assembly[] classes = FindClasses();

    /// <summary>In a test process that plays the whole program, no test finds what an earlier one left in the client's managers.</summary>
    static StaticState? clientStatics;

    static Stage()
    {
        Log.ToConsole = false;
        Log.Written += (level, text, stack) => log.Value?.Enqueue(new(level, text, stack));
        new Thread(TakeTurns) { IsBackground = true, Name = "Engine" }.Start();
    }

    /// <summary>The length of each frame. A test may choose another for itself.</summary>
    public static float FrameTime { get; set; } = usualFrameTime;

    /// <summary>What this test has logged so far.</summary>
    public static IReadOnlyList<LogLine> Logged => [.. log.Value!];

    /// <summary>
    /// Runs a test on the engine thread. It fails if an error is logged that it doesn't take with <see cref="TakeErrors"/>.
    /// </summary>
    /// <param name="window">Needed only to look at pixels.</param>
    /// <param name="content">Another content folder than the game's.</param>
    /// <param name="data">A data folder that is there already, and stays.</param>
    public static void Run(Action test, bool window = false, string? content = null, string? data = null)
    {
        if (window) NeedScreen();
        OnEngineThread(() => RunInFreshWorld(test, window, content ?? Repo.Content, data));
    }

    /// <summary>Skips the test where nothing can show a window.</summary>
    public static void NeedScreen() => Assert.SkipWhen(
        OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or ""
            && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "",
        "It needs a screen. ./test makes one up.");

    /// <summary>Only lends the thread that owns the window, and waits. For those who open and close the host themselves.</summary>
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

    /// <summary>Steps frames until that much real time has passed on the clock.</summary>
    public static void Pass(float seconds) => Step((int)MathF.Ceiling(seconds / FrameTime - .001f));

    /// <summary>
    /// Steps frames until the condition holds, and gives other threads time meanwhile. Fails after that many seconds of waiting.
    /// </summary>
    public static void Until(Func<bool> condition, float seconds = RealPatience)
    {
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        while (!condition())
        {
            Assert.True(Environment.TickCount64 < end, $"Waited in vain.\n{string.Join('\n', Logged.Where(line => line.IsError))}");
            Step();
            Thread.Sleep(1);
        }
    }

    /// <summary>The errors logged so far, which thereby count as expected.</summary>
    /// <param name="text">Only those that say exactly this.</param>
    public static string[] TakeErrors(string? text = null)
    {
        var errors = Logged.Where(line => line is { IsError: true, Taken: false } && (text == null || line.Text == text)).ToArray();
        foreach (var error in errors) error.Taken = true;
        return [.. errors.Select(error => error.Text)];
    }

    /// <summary>Ends the world and begins an empty one on the same data folder, with the client as a new process finds it.</summary>
    public static void Reopen()
    {
        var options = Host.Options;
        Host.Clear();
        clientStatics?.Restore();
        Host.Open(options);
    }

    static void TakeTurns()
    {
        foreach (var turn in turns.GetConsumingEnumerable()) turn();
    }

    static void RunInFreshWorld(Action test, bool window, string content, string? data)
    {
        using var empty = data == null ? new TempFolder() : null;
        log.Value = [];
        Log.Enabled = true;
        Log.Filter = LogLevel.Log;
        FrameTime = usualFrameTime;
        Dice.Seed(1);
        TableSet.Current = new TableSet(new FolderTableSource(content));
        try
        {
            Host.Open(new(content, data ?? empty!.Path, FirstScene: "", classes, window)
            {
                Stepped = true,
                PicturesFolder = content == Repo.Content ? Path.Combine(Repo.Artifacts, "pictures") : null,
                Width = (int?)screen?.Width,
                Height = (int?)screen?.Height,
            });
            if (screen != null && window)
                Window.SetWing(Content.Load<Picture>("Art/scene/wing.svg")!.Drawing!);
            if (IsBeside("Game.dll")) clientStatics ??= new StaticState(classes[0]);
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

    /// <summary>The tests' own components, and the game's where the tests know the game.</summary>
    static Assembly[] FindClasses()
    {
        var tests = Assembly.GetEntryAssembly()!;
        return IsBeside("Client.dll") ? [Assembly.Load("Client"), tests] : [tests];
    }

    static bool IsBeside(string file) => File.Exists(Path.Combine(AppContext.BaseDirectory, file));
}

public sealed record LogLine(LogLevel Level, string Text, string Stack)
{
    public bool IsError => Level is LogLevel.Error or LogLevel.Assert or LogLevel.Exception;

    internal bool Taken { get; set; }

    public override string ToString() => $"{Text}\n{Stack}";
}
