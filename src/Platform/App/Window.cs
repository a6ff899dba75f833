using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Platform;

/// <summary>The one window of the process. The game draws into a picture of 9 to 16, which is shown in its middle between the wings.</summary>
static unsafe class Window
{
    const float Shape = (float)Screen.DesignWidth / Screen.DesignHeight;

    /// <summary>The rest is left to the title bar and the desktop's own bars.</summary>
    const float ShareOfDisplay = .9f;

    const int LeastHeight = 480, IconSize = 64;
    const float SettleTime = .2f;

    /// <summary>What is seen where nothing is drawn: the paper behind the theatre.</summary>
    public static readonly Color Ground = new(.106f, .184f, .231f);

    static (Vector2 Size, long When) resized;
    static long lastFrame;
    static bool fixedScreen;
    static Drawing? wing;
    static RenderTexture? wingPicture;

    /// <summary>Whether there is a graphics card to draw with. Once made, the window is only ever hidden, so that textures stay valid.</summary>
    public static bool IsOpen { get; private set; }

    /// <summary>Whether somebody may look at it and use it.</summary>
    public static bool IsShown { get; private set; }

    public static bool IsMinimized => IsShown && Raylib.IsWindowMinimized();
    public static bool WasClosed => IsShown && Raylib.WindowShouldClose();

    /// <summary>A hidden one counts as having it: then nobody can look elsewhere.</summary>
    public static bool HasFocus => !IsShown || Raylib.IsWindowFocused();

    static bool IsSettled => Stopwatch.GetElapsedTime(resized.When).TotalSeconds > SettleTime;
    static Vector2 PixelSize => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    public static void Open(HostOptions options)
    {
        if (!IsOpen) Create(options.Title);

        fixedScreen = options.Height != null;
        if (options.Stepped) return;

        int display = Raylib.GetCurrentMonitor();
        var room = new Vector2(Raylib.GetMonitorWidth(display), Raylib.GetMonitorHeight(display));
        var size = Fit(Vector2.Max(room * ShareOfDisplay, new(LeastHeight))).Size;
        var place = Raylib.GetMonitorPosition(display) + (room - size) / 2;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)place.X, (int)place.Y);
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        IsShown = true;

        // Until the first picture is ready. The library draws once more in the old size.
        for (int i = 0; i < 2; i++)
        {
            Clear();
            Raylib.SwapScreenBuffer();
        }

        // The library learns of the new size only with the next events.
        if (!fixedScreen) Screen.Resize((int)size.X, (int)size.Y);
    }

    /// <summary>What the desktop shows in the title bar and the task list.</summary>
    public static void SetIcon(Drawing drawing)
    {
        var icon = Raylib.LoadImageFromMemory(".png", drawing.Rasterise(IconSize, IconSize).ToTexture().Encode());
        Raylib.SetWindowIcon(icon);
        Raylib.UnloadImage(icon);
    }

    /// <summary>What stands at the left of the game in a wide window; its mirror image stands at the right.</summary>
    public static void SetWing(Drawing drawing) => wing = drawing;

    /// <summary>Between a window and the whole screen.</summary>
    public static void ToggleFullScreen() => Raylib.ToggleBorderlessWindowed();

    public static void Hide()
    {
        if (IsShown) Raylib.SetWindowState(ConfigFlags.HiddenWindow);
        IsShown = false;
    }

    /// <summary>Takes in what the player did, and lets the screen follow the window's size.</summary>
    public static void Poll()
    {
        WindowInput.Poll();
        if (!fixedScreen && !IsMinimized) FollowSize();
    }

    /// <summary>Sleeps until the next frame is due.</summary>
    public static void Pace()
    {
        int rate = App.TargetFrameRate > 0 ? App.TargetFrameRate : 60;
        long period = Stopwatch.Frequency / rate, now = Stopwatch.GetTimestamp();
        lastFrame = Math.Max(lastFrame + period, now);
        Thread.Sleep(Stopwatch.GetElapsedTime(now, lastFrame));
    }

    public static void Show(RenderTexture picture)
    {
        var area = Fit(PixelSize);
        Clear();
        if (area.X >= 1) ShowWings(area);

        picture.BindAsTarget();
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.BlitFramebuffer(
            0, 0, picture.Width, picture.Height, (int)area.X, (int)area.Y, (int)area.Max.X, (int)area.Max.Y,
            GL.ColorBit, picture.Height == (int)area.Height ? GL.Nearest : GL.Linear);
        Raylib.SwapScreenBuffer();
    }

    /// <summary>From a point of the window, which counts from the top-left, to the game's screen.</summary>
    public static Vector2 ToScreen(Vector2 point)
    {
        var size = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var area = Fit(size);
        return (new Vector2(point.X, size.Y - point.Y) - area.Min) / Vector2.Max(area.Size, Vector2.One) * Screen.Size;
    }

    /// <summary>The largest area of the game's shape in the middle of that room, in whole pixels.</summary>
    public static Rect Fit(Vector2 room)
    {
        float height = MathF.Floor(Math.Min(room.Y, (room.X + .5f) / Shape)), width = Math.Min(MathF.Round(height * Shape), MathF.Floor(room.X));
        return new(MathF.Floor((room.X - width) / 2), MathF.Floor((room.Y - height) / 2), width, height);
    }

    static void ShowWings(Rect area)
    {
        int height = (int)PixelSize.Y, right = (int)PixelSize.X;
        if (WingFor(height) is not { } picture) return;

        // Its inner edge always touches the game; a narrow window cuts off the outer one.
        int room = (int)area.X, outer = Math.Max(0, picture.Width - room * picture.Height / height);
        picture.BindAsTarget();
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.BlitFramebuffer(outer, 0, picture.Width, picture.Height, 0, 0, room, height, GL.ColorBit, GL.Linear);
        GL.BlitFramebuffer(outer, 0, picture.Width, picture.Height, right, 0, (int)area.Max.X, height, GL.ColorBit, GL.Linear);
    }

    /// <summary>Drawn once for each height; while the edge is being dragged, the old one is stretched.</summary>
    static RenderTexture? WingFor(int height)
    {
        if (wing == null || wingPicture?.Height == height || (wingPicture != null && !IsSettled)) return wingPicture;

        wingPicture?.DestroyNow();
        var drawn = wing.Rasterise((int)(height * wing.View.Width / wing.View.Height), height).ToTexture();
        wingPicture = new(drawn.Width, drawn.Height);
        Painter.Cover(wingPicture, drawn, null, 0);
        drawn.DestroyNow();
        return wingPicture;
    }

    static void Clear()
    {
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.ClearColor(Ground.R, Ground.G, Ground.B, 1);
        GL.Clear(GL.ColorBit);
    }

    /// <summary>A new size has every picture and glyph drawn again. While the edge is being dragged, the old ones are stretched.</summary>
    static void FollowSize()
    {
        var size = Fit(PixelSize).Size;
        if (size != resized.Size) resized = (size, Stopwatch.GetTimestamp());
        if (size.X >= 1 && IsSettled) Screen.Resize((int)size.X, (int)size.Y);
    }

    static void Create(string title)
    {
        // The library reports what is missing and then goes on without it, into a crash.
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&EndWithoutScreen);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HiddenWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow((int)(LeastHeight * Shape), LeastHeight, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.SetWindowMinSize((int)(LeastHeight * Shape), LeastHeight);
        Raylib.SetExitKey(KeyboardKey.Null);
        GL.Bind();
        IsOpen = true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void EndWithoutScreen(int level, sbyte* format, sbyte* arguments)
    {
        string report = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (!report.StartsWith("GLFW: Error")) return;

        Console.Error.WriteLine($"The game needs a screen with OpenGL 3.3. {report.Split("Description: ")[^1]}");
        Environment.Exit(1);
    }
}
