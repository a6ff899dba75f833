namespace Platform;

/// <summary>
/// Opens the window with its first picture. The desktop takes its time for that, so another thread is the main thread meanwhile, and works.
/// </summary>
/// <param name="beMainThread">Makes the calling thread the main thread.</param>
sealed class WindowStart(HostOptions options, Action beMainThread)
{
    /// <summary>The screen has the size that the window is going to give it.</summary>
    readonly TaskCompletionSource measured = new();

    /// <summary>The first picture in the size of the whole window; null if there is none.</summary>
    readonly TaskCompletionSource<Lazy<Pixels>?> drawn = new();

    /// <summary>Returns when the other thread is done, too. The calling one is the main thread then.</summary>
    public void Run()
    {
        Content.Prepare();
        var font = Task.Run(() => Font.Default); // Later, loading the library behind it would wait for those of the graphics card.
        var work = Task.Factory.StartNew(() => WorkMeanwhile(font), TaskCreationOptions.LongRunning);
        Window.Open(options, onMeasured: measured.SetResult);
        ShowFirstPicture(work);

        work.GetAwaiter().GetResult();
        beMainThread();
    }

    /// <summary>On the other thread.</summary>
    void WorkMeanwhile(Task font)
    {
        beMainThread();
        Window.Recall();
        drawn.SetResult(DrawFirstPicture(font));
        options.Meanwhile();
    }

    Lazy<Pixels>? DrawFirstPicture(Task font)
    {
        var first = options.FirstPicture != "" ? Content.Load<Picture>(options.FirstPicture) : null;
        first?.Drawing?.Prepare();
        font.Wait();
        measured.Task.Wait();
        var pixels = first?.RasteriseForWindow();
        if (options.Wing != "" && Content.Load<Picture>(options.Wing) is { Drawing: { } wing })
            Window.SetWing(wing);
        return pixels;
    }

    /// <summary>
    /// The player looks at it while the other thread goes on, and then while the first scene is built, which will need it as well. But what
    /// draws the wings isn't there until that thread is done.
    /// </summary>
    void ShowFirstPicture(Task work)
    {
        Task.WaitAny(Window.IsFilled ? drawn.Task : work, work);
        if (drawn.Task is not { IsCompleted: true, Result.Value: { } pixels }) return;

        var picture = new RenderTexture(pixels.Width, pixels.Height);
        picture.TakePixels(pixels.Rgba);
        Window.Show(picture);
        picture.DestroyNow();
    }
}
