using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// The one window of the process. The game draws into a picture of its shape; where the window is wider than the widest, that is shown in
/// its middle between the wings.
/// </summary>
static unsafe partial class Window
{
    const int LeastHeight = 480;
    const int IconSize = 64;

    /// <summary>Seconds without another size, after which nobody is dragging the edge any more.</summary>
    const float SettleTime = .2f;

    const SDL_WindowFlags Kind = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
        | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;

    /// <summary>What is seen where nothing is drawn: the paper behind the theatre.</summary>
    public static readonly Color Ground = new(.106f, .184f, .231f);

    static SDL_Window* window;

    /// <summary>The state of a minimized window. Wayland only tells that nobody can see it, as on another workspace.</summary>
    static SDL_WindowFlags minimized = SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    /// <summary>The options name the screen's size, so the window's doesn't count.</summary>
    static bool fixedScreen;

    /// <summary>The size of the game's area, and when it became that.</summary>
    static (Vector2 Size, long When) resized;

    /// <summary>Where on the game's screen the keyboard writes text.</summary>
    static Rect? textPlace;

    /// <summary>What the desktop is told when another window belongs to this one.</summary>
    public static nint Handle => (nint)window;

    /// <summary>
    /// Whether there is a graphics card to draw with. Once made, the window is only ever hidden, so that textures stay valid.
    /// </summary>
    public static bool IsOpen { get; private set; }

    /// <summary>Whether somebody may look at it and use it.</summary>
    public static bool IsShown { get; private set; }

    public static bool IsMinimized => IsShown && Has(minimized);
    public static bool IsFullScreen => IsShown && Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
    public static bool WasClosed { get; set; }

    /// <summary>A hidden one counts as having it: then nobody can look elsewhere.</summary>
    public static bool HasFocus => !IsShown || Has(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>Whether the game leaves no room at its sides.</summary>
    public static bool IsFilled => Fit(PixelSize).X < 1;

    public static bool TakesText => textPlace != null;

    /// <summary>How much larger than usual this display shows the mouse.</summary>
    public static float PointerScale => Math.Max(1, SDL_GetWindowDisplayScale(window) / Density);

    /// <summary>How many pixels the display has in each unit of the mouse.</summary>
    public static float Density => SDL_GetWindowPixelDensity(window);

    static bool HasWayland => OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is not null;
    static bool IsKde => Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains("KDE") == true;
    static bool IsSettled => Stopwatch.GetElapsedTime(resized.When).TotalSeconds > SettleTime;

    /// <summary>In the units of the mouse.</summary>
    public static Vector2 Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSize(window, &width, &height);
            return new(width, height);
        }
    }

    static Vector2 PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return new(width, height);
        }
    }

    /// <param name="onMeasured">
    /// Called before the desktop begins to make the window, once the screen has the size that the window is going to give it.
    /// </param>
    public static void Open(HostOptions options, Action? onMeasured = null)
    {
        if (IsOpen)
            onMeasured?.Invoke();
        else
            Create(options, onMeasured);

        fixedScreen = options.Height != null;
        if (options.Stepped) return;

        var area = PlaceOfLastTime() ?? FirstPlace();
        freePlace = area;
        SDL_SetWindowSize(window, (int)area.Width, (int)area.Height);
        SDL_SetWindowPosition(window, (int)area.X, (int)area.Y);
        SDL_ShowWindow(window);
        SDL_SetWindowPosition(window, (int)area.X, (int)area.Y); // Some desktops choose a place of their own for a new window.
        bool fillsDisplay = Enlarge(lastTime.Value.State);
        IsShown = true;
        WasClosed = false;

        // An empty ground stands there until the first picture is ready.
        Clear();
        SDL_GL_SwapWindow(window);

        // The size that was asked for is known only with the next events.
        var pixels = Fit(fillsDisplay ? PixelSize : area.Size * Density).Size;
        if (!fixedScreen) Screen.Fill(pixels);
    }

    /// <summary>What the desktop shows in the title bar and the task list.</summary>
    public static void SetIcon(Drawing drawing)
    {
        var icon = ToSurface(drawing, IconSize);
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    /// <summary>Draws a square of that many pixels, in the form that the desktop takes. Whoever gets it destroys it.</summary>
    public static SDL_Surface* ToSurface(Drawing drawing, int size)
    {
        byte[] file = drawing.Rasterise(size, size).ToTexture().Encode();
        fixed (byte* first = file) return SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)first, (nuint)file.Length), closeio: true);
    }

    /// <summary>Changes between a window and the whole screen.</summary>
    public static void ToggleFullScreen()
    {
        if (IsShown) SDL_SetWindowFullscreen(window, !IsFullScreen);
    }

    public static void Hide()
    {
        if (!IsShown) return;

        LetSleep(true);
        SDL_HideWindow(window);
        IsShown = false;
    }

    /// <summary>Takes in what the player did, and lets the screen follow the window's size.</summary>
    public static void Poll()
    {
        WindowInput.Poll();
        if (IsMinimized) return;

        if (!fixedScreen) FollowSize();
        if (IsSettled) NotePlace();
    }

    /// <summary>Lets the desktop dim and lock the screen once nobody has touched anything for a while, or forbids it.</summary>
    public static void LetSleep(bool on)
    {
        if (SDL_ScreenSaverEnabled() == on) return;

        if (on)
            SDL_EnableScreenSaver();
        else
            SDL_DisableScreenSaver();
    }

    public static void Show(RenderTexture picture)
    {
        lastShown = Stopwatch.GetTimestamp();
        var area = Fit(PixelSize);

        Clear();
        if (area.X >= 1) ShowWings(area);

        picture.BindAsTarget();
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.BlitFramebuffer(
            0, 0, picture.Width, picture.Height, (int)area.X, (int)area.Y, (int)area.Max.X, (int)area.Max.Y,
            GL.ColorBit, picture.Height == (int)area.Height ? GL.Nearest : GL.Linear);
        SDL_GL_SwapWindow(window);
    }

    /// <summary>Turns a point of the window, which counts from the top-left, into one of the game's screen.</summary>
    public static Vector2 ToScreen(Vector2 point)
    {
        var area = Fit(Size);
        return (new Vector2(point.X, Size.Y - point.Y) - area.Min) / Vector2.Max(area.Size, Vector2.One) * Screen.Size;
    }

    /// <summary>Lets the keyboard write text, with the system's help for those who write more than letters; null ends it.</summary>
    /// <param name="place">Where it is written, on the game's screen: the list of signs to choose from opens beside it.</param>
    public static void TakeText(Rect? place)
    {
        if (!IsShown || place == textPlace) return;

        textPlace = place;
        if (place is not { } line)
        {
            SDL_StopTextInput(window);
            return;
        }

        var area = ToWindow(line);
        SDL_SetTextInputArea(window, &area, 0);
        if (!SDL_TextInputActive(window)) SDL_StartTextInput(window);
    }

    /// <summary>The largest area of a shape that the game can have in the middle of that room, in whole pixels.</summary>
    public static Rect Fit(Vector2 room)
    {
        float height = MathF.Floor(Math.Min(room.Y, (room.X + .5f) / Screen.Narrowest));
        float width = Math.Min(MathF.Ceiling(height * Screen.Widest), MathF.Floor(room.X));
        return new(MathF.Floor((room.X - width) / 2), MathF.Floor((room.Y - height) / 2), width, height);
    }

    /// <summary>Turns a place on the game's screen into one of the window, which counts from the top-left.</summary>
    static SDL_Rect ToWindow(Rect place)
    {
        var game = Fit(Size);
        var scale = game.Size / Screen.Size;
        var corner = game.Min + new Vector2(place.X, place.Max.Y) * scale;
        return new()
        {
            x = (int)corner.X,
            y = (int)(Size.Y - corner.Y),
            w = (int)Math.Max(1, place.Width * scale.X),
            h = (int)(place.Height * scale.Y),
        };
    }

    /// <summary>Waits until it is done, or everything would be drawn in two sizes. False when there is nothing to do.</summary>
    static bool Enlarge(WindowState state)
    {
        if (state == WindowState.Maximized)
            SDL_MaximizeWindow(window);
        else if (state == WindowState.Full)
            SDL_SetWindowFullscreen(window, true);
        else
            return false;

        SDL_SyncWindow(window);
        return true;
    }

    /// <summary>Gives the screen the size that it is going to have. For an enlarged window that is a guess, but a good one.</summary>
    static void Expect(Vector2 freeSize)
    {
        bool isFree = lastTime.Value.State == WindowState.Free;
        var screen = Fit(isFree ? freeSize : BoundsOf(SDL_GetPrimaryDisplay()).Size).Size;
        Screen.Fill(screen);
    }

    static void Clear()
    {
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.ClearColor(Ground.R, Ground.G, Ground.B, 1);
        GL.Clear(GL.ColorBit);
    }

    /// <summary>
    /// A new size has every picture and glyph drawn again. While the edge is being dragged, only the shape changes, and the old ones are
    /// scaled.
    /// </summary>
    static void FollowSize()
    {
        var size = Fit(PixelSize).Size;
        if (size != resized.Size) resized = (size, Stopwatch.GetTimestamp());
        if (size.X < 1) return;

        if (IsSettled)
            Screen.Fill(size);
        else
            Screen.Reshape(size);
    }

    static bool Has(SDL_WindowFlags state) => (SDL_GetWindowFlags(window) & state) != 0;

    static void Create(HostOptions options, Action? onMeasured)
    {
        GiveHints();
        string? missing = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO) ? null : SDL_GetError(); // What follows would replace it.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0); // The game draws into a picture of its own, with depth and stencil.

        if (SDL_GetCurrentVideoDriver() == "wayland")
            minimized = SDL_WindowFlags.SDL_WINDOW_OCCLUDED;
        else
            isByWayland = HasWayland;

        string title = options.Title();
        SDL_SetAppMetadata(title, App.Version, title); // The dock and the volume control would show the program's file name.
        if (missing == null)
        {
            var size = FirstSize(options);
            onMeasured?.Invoke();
            window = SDL_CreateWindow(title, (int)size.X, (int)size.Y, Kind);
        }

        if (window == null || !(TryCreateContext(tellsReset: true) || TryCreateContext(tellsReset: false)))
        {
            App.Tell(title, $"The game needs a screen with OpenGL 3.3. README.txt says more. {missing ?? SDL_GetError()}");
            Environment.Exit(1);
        }

        if (SDL_GetCurrentVideoDriver() == "x11") XFingers.Listen(window);
        SDL_GL_SetSwapInterval(pictures);
        SDL_SetWindowMinimumSize(window, (int)(LeastHeight * Screen.Narrowest), LeastHeight);
        GL.Bind();
        FindResetStatus();
        Device.GraphicsName = Marshal.PtrToStringUTF8(GL.GetString(GL.Renderer)) ?? "";
        IsOpen = true;
    }

    /// <summary>What the window library must know before it begins.</summary>
    static void GiveHints()
    {
        // The game shows what is being composed; the system shows the signs to choose from.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8); // Until somebody plays.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);

        // The game knows fingers. They needn't come as a mouse as well.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);

        // Where the desktop looks at each click first, X11 would tell quick ones twice: once as they are, once by its newer extension.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);

        // Looking for a second kind of desktop in vain would write a complaint of its library.
        if (OperatingSystem.IsLinux() && !HasWayland) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);

        // GNOME, like others, draws no frame around a window that speaks Wayland. The library that does it instead now and then keeps the
        // window from opening.
        if (HasWayland && !IsKde) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,wayland"u8);
    }

    /// <summary>A window is made in its own size, since one that grows once it is shown is seen to do so.</summary>
    static Vector2 FirstSize(HostOptions options)
    {
        if (options.Stepped) return new(LeastHeight * Screen.Narrowest, LeastHeight);

        var size = (PlaceOfLastTime() ?? FirstPlace()).Size;
        if (options.Height == null) Expect(size);
        return size;
    }
}
