namespace Platform;

/// <summary>
/// Opens the window with its first picture. The desktop needs a while for that, so another thread acts as the main thread meanwhile and
/// loads the game.
/// </summary>
/// <param name="beMainThread">Makes the calling thread the main thread.</param>
sealed class WindowStart(HostOptions options, Action beMainThread)
{
    /// <summary>Completed when the screen has its expected size.</summary>
    readonly TaskCompletionSource measured = new();

    /// <summary>The first picture, rasterised for the whole window; null if there is none.</summary>
    readonly TaskCompletionSource<Lazy<Pixels>?> drawn = new();

    /// <summary>Returns when the other thread has finished as well. The calling thread is the main thread then.</summary>
    public void Run()
    {
        Content.Prepare();
        var font = Task.Run(() => Font.Default); // Early, as its library would otherwise load after the graphics driver's.
        var work = Task.Factory.StartNew(() => RunStartupWork(font), TaskCreationOptions.LongRunning);
        Window.Open(options, onMeasured: measured.SetResult);
        ShowSplash(work);

        work.GetAwaiter().GetResult();
        beMainThread();
    }

    /// <summary>Runs on the other thread.</summary>
    void RunStartupWork(Task font)
    {
        beMainThread();
        Window.ReadSettings();
        drawn.SetResult(DrawSplash(font));
        options.StartupWork();
    }

    Lazy<Pixels>? DrawSplash(Task font)
    {
        var first = options.SplashPicture != "" ? Content.Load<Picture>(options.SplashPicture) : null;
        first?.Drawing?.Prepare();
        font.Wait();
        measured.Task.Wait();
        var pixels = first?.RasteriseForWindow();
        if (options.Wing != "" && Content.Load<Picture>(options.Wing) is { Drawing: { } wing })
            Window.SetWing(wing);
        return pixels;
    }

    /// <summary>
    /// Shows the first picture while the other thread is still working. It also stays visible while the first scene is created. If the
    /// window is wider than the game, it only appears when that thread has finished.
    /// </summary>
    void ShowSplash(Task work)
    {
        Task.WaitAny(Window.IsFilled ? drawn.Task : work, work);
        if (drawn.Task is not { IsCompleted: true, Result.Value: { } pixels }) return;

        var picture = new RenderTexture(pixels.Width, pixels.Height);
        picture.TakePixels(pixels.Rgba);
        Window.Show(picture);
        picture.DestroyNow();
    }
}
