using System.Globalization;

namespace Platform;

/// <summary>Runs the engine layer. For the program and its tests, not for game code.</summary>
public static class Host
{
    static Thread? mainThread;
    static bool hasIcon;
    static SynchronizationContext? outerContext;

    /// <summary>The program is in the background.</summary>
    internal static bool IsPaused { get; private set; }

    /// <summary>Whether frames are drawn. Stepped ones aren't unless this is set; <see cref="SavePicture"/> works either way.</summary>
    public static bool Draws { get; set; }

    internal static HostOptions Options { get; private set; } = new("", "", "", [], Window: false);
    internal static bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Makes the calling thread the main thread: from now on awaited Tasks go on there, with the routines, and what an async void throws
    /// is logged.
    /// </summary>
    public static void Open(HostOptions options)
    {
        SetCulture();
        Options = options;
        outerContext = SynchronizationContext.Current;
        hasIcon = false;
        var context = new MainThreadContext();
        BeMainThread(context);

        Folders.Program = options.ContentFolder;
        Folders.Data = Directory.CreateDirectory(options.DataFolder).FullName;
        Folders.Pictures = options.PicturesFolder ?? Path.Combine(Folders.Data, "pictures");
        Clock.Reset(running: !options.Stepped);
        Content.Open(options.ContentFolder);

        int height = options.Height ?? Screen.DesignHeight;
        int width = options.Width ?? height * Screen.DesignWidth / Screen.DesignHeight;
        Screen.Opened = 0;
        Screen.Resize(width, height);

        Draws = options.Window && !options.Stepped;
        if (Draws)
        {
            OpenWindow(options, context);
        }
        else
        {
            if (options.Window) Window.Open(options);
            options.Meanwhile();
        }

        if (options.FirstScene != "") Scenes.LoadNow(options.FirstScene);
    }

    public static void Close()
    {
        Window.Remember();
        Clear();
        Window.Hide();
        Mixer.Close();
    }

    /// <summary>One frame of that length; 0 = as long as it really took. False once the window is closed.</summary>
    public static bool Step(float seconds = 0)
    {
        if (Window.IsShown)
        {
            if (seconds == 0) Window.Pace();
            Window.Poll();
            Pause(Window.IsMinimized);
            Window.LetSleep(!App.IsInFront); // Fights go on by themselves, and somebody may just watch.
        }

        Clock.Advance(seconds);
        Frame.Run();
        return !App.WantsToQuit && !Window.WasClosed;
    }

    /// <summary>Sends the program to the background or back, as minimizing its window does. Frames go on.</summary>
    public static void Pause(bool on)
    {
        if (IsPaused == on) return;

        IsPaused = on;
        World.Tell(on ? Callback.Pause : Callback.Resume);
    }

    /// <summary>Hands the running game a link; it arrives in the next frame.</summary>
    public static void OpenLink(string link) => App.OpenLink(link);

    /// <summary>Sets the clock's date, which goes on from there with the stepped frames.</summary>
    public static void SetDate(DateTime utc) => Clock.UtcNow = utc;

    /// <summary>Input as from the window; it arrives in the next frame.</summary>
    public static void Touch(int finger, Vector2 point, TouchPhase phase) => Input.AddTouch(finger, point, phase);

    /// <summary>Turns the wheel with the pointer at that point; up is positive.</summary>
    public static void Wheel(Vector2 point, float notches)
    {
        Input.AddTouch(0, point, TouchPhase.Moved);
        Input.AddWheel(new(0, notches));
    }

    /// <summary>'\b' is the backspace key, '\n' the enter key, '\t' the tab key.</summary>
    public static void Type(string text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            Input.AddKey(rune.Value switch
            {
                '\b' => new(Key.Backspace),
                '\n' => new(Key.Enter),
                '\t' => new(Key.Tab),
                _ => new(Key.Text, rune.ToString()),
            });
        }
    }

    public static void Back() => Input.AddBack();

    /// <summary>Writes the screen as it is now to a PNG file. Needs a window.</summary>
    public static void SavePicture(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, DrawScreen().Encode());
    }

    /// <summary>The screen as it is now. Needs a window.</summary>
    public static Texture TakePicture() => DrawScreen().Read();

    static RenderTexture DrawScreen()
    {
        if (!Options.Window) throw new InvalidOperationException("There is no picture without a window.");

        Canvas.UpdateAll();
        Camera.DrawAll();
        return Screen.Picture;
    }

    /// <summary>Draws a frame, if this one is to be drawn.</summary>
    internal static void Draw()
    {
        if (!Draws || !Options.Window || Window.IsMinimized || !Window.IsDue)
        {
            Camera.ServeHooks();
            return;
        }

        Camera.DrawAll();
        if (!Window.IsShown) return;

        Window.Show(Screen.Picture);
        if (!hasIcon) Frame.Post(SetIcon);
    }

    /// <summary>Ends the world and all that belongs to it, but leaves the window for the next <see cref="Open"/>.</summary>
    internal static void Clear()
    {
        App.End();
        World.Clear();
        KeyStore.Close();
        SavedFile.TakeTroubles();

        Shader.Global.Clear();
        Mixer.StopAll();
        Frame.Reset();
        Skeln.ThreadMgr.Clear();
        Web.Clear();
        App.Hurries = false;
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

    /// <summary>Numbers and dates are the same on every machine. Where languages differ, the game's own texts say so.</summary>
    static void SetCulture()
    {
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        culture.NumberFormat.PercentPositivePattern = 1; // 94.6%, without a blank
        culture.NumberFormat.PercentNegativePattern = 1;
        CultureInfo.CurrentCulture = CultureInfo.ReadOnly(culture);
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture;
    }

    /// <summary>Opens the window. The desktop takes its time, so another thread is the main thread meanwhile, and works.</summary>
    static void OpenWindow(HostOptions options, MainThreadContext context)
    {
        Content.Prepare();
        var font = Task.Run(() => Font.Default); // Later, loading the library behind it would wait for those of the graphics card.
        var measured = new TaskCompletionSource();
        var drawn = new TaskCompletionSource<Lazy<Pixels>?>();
        var work = Task.Factory.StartNew(Work, TaskCreationOptions.LongRunning);
        Window.Open(options, onMeasured: measured.SetResult);

        // The player looks at it while that thread goes on, and then while the first scene is built, which will need it as well. But what
        // draws the wings isn't there until the thread is done.
        Task.WaitAny(Window.IsFilled ? drawn.Task : work, work);
        if (drawn.Task is { IsCompleted: true, Result.Value: { } picture }) ShowAtOnce(picture);
        work.GetAwaiter().GetResult();
        BeMainThread(context);

        void Work()
        {
            BeMainThread(context);
            Window.Recall();
            var first = options.FirstPicture != "" ? Content.Load<Picture>(options.FirstPicture) : null;
            first?.Drawing?.Prepare();
            font.Wait();
            measured.Task.Wait();
            var pixels = first?.RasteriseForWindow();
            if (options.Wing != "" && Content.Load<Picture>(options.Wing) is { Drawing: { } wing })
                Window.SetWing(wing);
            drawn.SetResult(pixels);
            options.Meanwhile();
        }
    }

    static void ShowAtOnce(Pixels pixels)
    {
        var picture = new RenderTexture(pixels.Width, pixels.Height);
        picture.TakePixels(pixels.Rgba);
        Window.Show(picture);
        picture.DestroyNow();
    }

    static void BeMainThread(MainThreadContext context)
    {
        mainThread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(context);
        Skeln.ThreadMgr.Init();
    }

    /// <summary>Called after the first picture, which matters more.</summary>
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
            // What an earlier world left unfinished must not go on in this one.
            if (Current == this) callback(state);
        });
    }
}
