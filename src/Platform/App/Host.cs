using System.Globalization;

namespace Platform;

/// <summary>Runs the engine layer. For the program and its tests, not for game code.</summary>
public static partial class Host
{
    static Thread? mainThread;
    static bool hasIcon;
    static SynchronizationContext? outerContext;

    /// <summary>Whether the program is in the background.</summary>
    internal static bool IsPaused { get; private set; }

    /// <summary>Whether frames are drawn. By default, stepped ones aren't. <see cref="SavePicture"/> works either way.</summary>
    public static bool IsDrawingEnabled { get; set; }

    /// <summary>Whether the graphics driver was reset, so that the program must restart.</summary>
    public static bool HasLostDriver => Window.HasLostDriver && !Window.WasClosed;

    internal static HostOptions Options { get; private set; } = new("", "", "", [], HasWindow: false);
    internal static bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Starts the engine and makes the calling thread the main thread. From then on, awaited tasks continue on it, along with the routines,
    /// and exceptions from async void methods are logged.
    /// </summary>
    public static void Open(HostOptions options)
    {
        SetCulture();
        Options = options;
        outerContext = SynchronizationContext.Current;
        hasIcon = false;
        var context = new MainThreadContext();
        BecomeMainThread(context);

        Folders.Program = options.ContentFolder;
        Folders.Data = Directory.CreateDirectory(options.DataFolder).FullName;
        Folders.Pictures = options.PicturesFolder ?? Path.Combine(Folders.Data, "pictures");
        Clock.Reset(running: !options.IsStepped);
        Content.Open(options.ContentFolder);

        int height = options.Height ?? Screen.DesignHeight;
        int width = options.Width ?? height * Screen.DesignWidth / Screen.DesignHeight;
        Screen.ExtraWidth = 0;
        Screen.Resize(width, height);

        IsDrawingEnabled = options.HasWindow && !options.IsStepped;
        if (IsDrawingEnabled)
        {
            new WindowStart(options, () => BecomeMainThread(context)).Run();
        }
        else
        {
            if (options.HasWindow) Window.Open(options);
            options.StartupWork();
        }

        if (options.FirstScene != "") Scenes.LoadNow(options.FirstScene);
    }

    public static void Close()
    {
        Window.SaveSettings();
        Clear();
        Window.Hide();
        Mixer.Close();
    }

    /// <summary>
    /// Runs a frame of the given length; 0 for real time. Returns false if the program has to end, because the game or the player has quit,
    /// or the window can't show anything any more.
    /// </summary>
    public static bool Step(float seconds = 0)
    {
        if (Window.IsShown)
        {
            if (seconds == 0) Window.Pace();
            Window.CheckDriver();
            Window.Poll();
            Pause(Window.IsMinimized);
            Window.AllowSleep(!App.IsFocused); // Fights run by themselves, so the player may just be watching.
            Mixer.Follow();
        }

        Clock.Advance(seconds);
        Frame.Run();
        return !App.WantsToQuit && !Window.WasClosed && !Window.HasLostDriver;
    }

    /// <summary>Sends the program to the background or back, as minimizing its window does. Frames continue.</summary>
    public static void Pause(bool on)
    {
        if (IsPaused == on) return;

        IsPaused = on;
        World.Notify(on ? Callback.Pause : Callback.Resume);
    }

    /// <summary>Passes a link to the running game, which receives it in the next frame.</summary>
    public static void OpenLink(string link) => App.OpenLink(link);

    /// <summary>Sets the clock's date, which then advances with the stepped frames.</summary>
    public static void SetDate(DateTime utc) => Clock.UtcNow = utc;

    /// <summary>Saves the current screen as a PNG file. Needs a window.</summary>
    public static void SavePicture(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, DrawScreen().Encode());
    }

    /// <summary>Returns the current screen. Needs a window.</summary>
    public static Texture TakeScreenshot() => DrawScreen().Read();

    static RenderTexture DrawScreen()
    {
        if (!Options.HasWindow) throw new InvalidOperationException("Screenshots need a window.");

        Canvas.UpdateAll();
        Camera.DrawAll();
        return Screen.Picture;
    }

    /// <summary>Draws the frame, unless drawing is off, the window is minimized or the frame isn't due.</summary>
    internal static void Draw()
    {
        if (!IsDrawingEnabled || !Options.HasWindow || Window.IsMinimized || !Window.IsDue)
        {
            Camera.RunHooks();
            return;
        }

        Camera.DrawAll();
        if (!Window.IsShown) return;

        Window.Show(Screen.Picture);
        if (!hasIcon) Frame.Post(SetIcon);
    }

    /// <summary>Ends the world and everything in it, but keeps the window for the next <see cref="Open"/>.</summary>
    internal static void Clear()
    {
        App.End();
        World.Clear();
        KeyStore.Close();
        SavedFile.CollectProblems();

        Shader.Global.Clear();
        Mixer.StopAll();
        Frame.Reset();
        Skeln.ThreadMgr.Clear();
        Web.Clear();
        Input.Reset();
        Tween.Reset();
        Content.Close();
        Clock.Reset(running: true);

        SynchronizationContext.SetSynchronizationContext(outerContext);
        mainThread = null;
        outerContext = null;
        IsPaused = false;
        Folders.Data = "";
    }

    /// <summary>
    /// Makes numbers and dates look the same on every machine. The game's own texts handle differences between languages.
    /// </summary>
    static void SetCulture()
    {
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        culture.NumberFormat.PercentPositivePattern = 1; // 94.6%, without a space
        culture.NumberFormat.PercentNegativePattern = 1;
        CultureInfo.CurrentCulture = CultureInfo.ReadOnly(culture);
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture;
    }

    static void BecomeMainThread(MainThreadContext context)
    {
        mainThread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(context);
        Skeln.ThreadMgr.Init();
    }

    /// <summary>Called after the first picture is shown, so as not to delay it.</summary>
    static void SetIcon()
    {
        hasIcon = true;
        if (Content.Load<Picture>(Options.Icon) is { Drawing: { } icon }) Window.SetIcon(icon);
    }

    sealed class MainThreadContext : SynchronizationContext
    {
        public override SynchronizationContext CreateCopy() => this;

        public override void Post(SendOrPostCallback callback, object? state) => Frame.Post(() =>
        {
            // Unfinished work of an earlier world must not continue in this one.
            if (Current == this) callback(state);
        });
    }
}
