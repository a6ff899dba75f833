using System.Reflection;

namespace Platform;

/// <summary>Runs the engine layer. For the program and its tests, not for game code.</summary>
public static class Host
{
    static Thread? mainThread;
    static SynchronizationContext? outerContext;

    internal static HostOptions Options { get; private set; } = new("", "", "", [], Window: false);
    internal static bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Makes the calling thread the main thread: from now on awaited Tasks go on there, with the routines, and what an async void throws
    /// is logged.
    /// </summary>
    public static void Open(HostOptions options)
    {
        (Options, mainThread, outerContext) = (options, Thread.CurrentThread, SynchronizationContext.Current);
        SynchronizationContext.SetSynchronizationContext(new MainThreadContext());
        Folders.Program = options.ContentFolder;
        Folders.Data = Directory.CreateDirectory(options.DataFolder).FullName;
        Skeln.ThreadMgr.Init();
        Clock.Reset(running: !options.Stepped);
        Content.Open(options.ContentFolder);
        Screen.Resize(Screen.DesignWidth, Screen.DesignHeight);

        if (options.FirstScene != "") Scenes.LoadNow(options.FirstScene);
    }

    public static void Close()
    {
        Clear();
    }

    /// <summary>One frame of that length; 0 = as long as it really took. False once the window is closed.</summary>
    public static bool Step(float seconds = 0)
    {
        Clock.Advance(seconds);
        Frame.Run();
        return true;
    }

    /// <summary>Sets the clock's date, which goes on from there with the stepped frames.</summary>
    public static void SetDate(DateTime utc) => Clock.UtcNow = utc;

    public static void Touch(int finger, Vector2 point, TouchPhase phase) { }
    public static void Type(string text) { }
    public static void Back() { }

    /// <summary>The last frame as PNG.</summary>
    public static void SavePicture(string file) { }

    /// <summary>Ends the world and all that belongs to it, but leaves the window for the next <see cref="Open"/>.</summary>
    internal static void Clear()
    {
        World.Clear();
        Frame.Reset();
        Tween.Reset();
        Content.Close();
        Clock.Reset(running: true);
        SynchronizationContext.SetSynchronizationContext(outerContext);
        (mainThread, outerContext) = (null, null);
    }

    sealed class MainThreadContext : SynchronizationContext
    {
        public override SynchronizationContext CreateCopy() => this;

        public override void Post(SendOrPostCallback callback, object? state) => Frame.Post(() =>
        {
            // What an earlier world left unfinished must not go on in this one.
            if (Current == this) callback(state);
        });
    }
}

/// <param name="FirstScene">Loaded by Open; "" for none.</param>
/// <param name="Classes">Where templates find the game's components.</param>
public record HostOptions(string ContentFolder, string DataFolder, string FirstScene, Assembly[] Classes, bool Window = true)
{
    /// <summary>For tests: the clock stands still from the start, and moves only with stepped frames.</summary>
    public bool Stepped { get; init; }
}
