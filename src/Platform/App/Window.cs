using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// The game's window. It shows the texture to which the game draws, between the wings if the window is wider than the widest screen.
/// </summary>
static unsafe partial class Window
{
    const int MinHeight = 480;
    const int IconSize = 64;

    /// <summary>If the size hasn't changed for this many seconds, the player has finished resizing the window.</summary>
    const float SettleTime = .2f;

    const SDL_WindowFlags Kind = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
        | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;

    /// <summary>The background colour where nothing is drawn.</summary>
    public static readonly Color Ground = new(.106f, .184f, .231f);

    static SDL_Window* window;

    /// <summary>
    /// The flag that stands for a minimized window. Wayland only reports that a window is invisible, for instance on another workspace.
    /// </summary>
    static SDL_WindowFlags minimized = SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    /// <summary>Whether the options set the screen's size, so that it doesn't follow the window.</summary>
    static bool fixedScreen;

    /// <summary>The size of the game's area in the window, and when it last changed.</summary>
    static (Vector2 Size, long When) resized;

    /// <summary>Position of the text input on the game's screen; null if there is none.</summary>
    static Rect? textArea;

    /// <summary>Identifies this window as the parent of a desktop dialog.</summary>
    public static nint Handle => (nint)window;

    /// <summary>
    /// Whether the window and its graphics context exist. They are never destroyed, only hidden, so that textures stay valid.
    /// </summary>
    public static bool IsOpen { get; private set; }

    /// <summary>Whether the window is on the desktop, even if minimized.</summary>
    public static bool IsShown { get; private set; }

    public static bool IsMinimized => IsShown && Has(minimized);
    public static bool IsFullScreen => IsShown && Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
    public static bool WasClosed { get; set; }

    /// <summary>Whether the window has keyboard focus. A hidden window always counts as focused.</summary>
    public static bool HasFocus => !IsShown || Has(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>Whether the game fills the whole width of the window.</summary>
    public static bool IsFilled => Fit(PixelSize).X < 1;

    public static bool HasTextInput => textArea != null;

    /// <summary>Scale factor of the mouse pointer on this display.</summary>
    public static float PointerScale => Math.Max(1, SDL_GetWindowDisplayScale(window) / Density);

    /// <summary>Number of pixels per unit of mouse coordinates.</summary>
    public static float Density => SDL_GetWindowPixelDensity(window);

    static bool HasWayland => OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is not null;
    static bool IsKde => Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains("KDE") == true;
    static bool IsSettled => Stopwatch.GetElapsedTime(resized.When).TotalSeconds > SettleTime;

    /// <summary>In units of mouse coordinates.</summary>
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
    /// Called before the desktop starts to create the window, when the screen has its expected size. If the window exists, called at once.
    /// </param>
    public static void Open(HostOptions options, Action? onMeasured = null)
    {
        if (IsOpen)
            onMeasured?.Invoke();
        else
            Create(options, onMeasured);

        fixedScreen = options.Height != null;
        if (options.IsStepped) return;

        var area = LastBounds() ?? DefaultBounds();
        restoredBounds = area;
        SDL_SetWindowSize(window, (int)area.Width, (int)area.Height);
        SDL_SetWindowPosition(window, (int)area.X, (int)area.Y);
        SDL_ShowWindow(window);
        SDL_SetWindowPosition(window, (int)area.X, (int)area.Y); // Some desktops move a new window.
        bool fillsDisplay = Enlarge(lastTime.Value.State);
        IsShown = true;
        WasClosed = false;

        // Shows an empty background until the first picture is ready.
        Clear();
        SDL_GL_SwapWindow(window);

        // The size that was just set is only reported with the next events.
        var pixels = Fit(fillsDisplay ? PixelSize : area.Size * Density).Size;
        if (!fixedScreen) Screen.Fill(pixels);
    }

    /// <summary>Sets the icon for the title bar and the task list.</summary>
    public static void SetIcon(Drawing drawing)
    {
        var icon = ToSurface(drawing, IconSize);
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    /// <summary>Rasterises the drawing as a square with this side length in pixels. The caller must destroy the surface.</summary>
    public static SDL_Surface* ToSurface(Drawing drawing, int size)
    {
        byte[] file = drawing.Rasterise(size, size).ToTexture().Encode();
        fixed (byte* first = file) return SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)first, (nuint)file.Length), closeio: true);
    }

    /// <summary>Switches between window and full screen.</summary>
    public static void ToggleFullScreen()
    {
        if (IsShown) SDL_SetWindowFullscreen(window, !IsFullScreen);
    }

    public static void Hide()
    {
        if (!IsShown) return;

        AllowSleep(true);
        SDL_HideWindow(window);
        IsShown = false;
    }

    /// <summary>Processes the player's input and adapts the screen to the window's size.</summary>
    public static void Poll()
    {
        WindowInput.Poll();
        if (IsMinimized) return;

        if (!fixedScreen) UpdateSize();
        if (IsSettled) UpdateBounds();
    }

    /// <summary>Sets whether the desktop may dim and lock the screen when there is no input.</summary>
    public static void AllowSleep(bool on)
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

    /// <summary>Converts a point of the window, measured from its top-left corner, to the game's screen.</summary>
    public static Vector2 ToScreen(Vector2 point)
    {
        var area = Fit(Size);
        return (new Vector2(point.X, Size.Y - point.Y) - area.Min) / Vector2.Max(area.Size, Vector2.One) * Screen.Size;
    }

    /// <summary>Starts text input from the keyboard, with the system's support for languages such as Chinese; null ends it.</summary>
    /// <param name="place">Position of the input on the game's screen. The system's list of candidates opens beside it.</param>
    public static void SetTextInput(Rect? place)
    {
        if (!IsShown || place == textArea) return;

        textArea = place;
        if (place is not { } line)
        {
            SDL_StopTextInput(window);
            return;
        }

        var area = ToWindow(line);
        SDL_SetTextInputArea(window, &area, 0);
        if (!SDL_TextInputActive(window)) SDL_StartTextInput(window);
    }

    /// <summary>The largest area with a permitted shape that fits in the middle of the given size, in whole units.</summary>
    public static Rect Fit(Vector2 room)
    {
        float height = MathF.Floor(Math.Min(room.Y, (room.X + .5f) / Screen.MinAspect));
        float width = Math.Min(MathF.Ceiling(height * Screen.MaxAspect), MathF.Floor(room.X));
        return new(MathF.Floor((room.X - width) / 2), MathF.Floor((room.Y - height) / 2), width, height);
    }

    /// <summary>Converts a rectangle of the game's screen to the window, measured from its top-left corner.</summary>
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

    /// <summary>
    /// Maximizes the window or makes it full screen, and waits for that, as everything would otherwise be drawn in two sizes. Returns false
    /// if there is nothing to do.
    /// </summary>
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

    /// <summary>Sets the screen to its expected size.</summary>
    static void PresetSize(Vector2 freeSize)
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
    /// While the window is being resized, only the shape of the screen changes. Afterwards, the pictures are rasterised for the new size.
    /// </summary>
    static void UpdateSize()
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
        SetHints();
        string? missing = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO) ? null : SDL_GetError(); // The calls below would replace the error.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0); // The game draws to its own texture, which has depth and stencil.

        if (SDL_GetCurrentVideoDriver() == "wayland")
            minimized = SDL_WindowFlags.SDL_WINDOW_OCCLUDED;
        else
            isXWayland = HasWayland;

        string title = options.Title();
        SDL_SetAppMetadata(title, App.Version, title); // Otherwise, the dock and the volume control show the program's file name.
        if (missing == null)
        {
            var size = InitialSize(options);
            onMeasured?.Invoke();
            window = SDL_CreateWindow(title, (int)size.X, (int)size.Y, Kind);
        }

        if (window == null || !(TryCreateContext(tellsReset: true) || TryCreateContext(tellsReset: false)))
        {
            App.ShowMessage(title, $"The game needs OpenGL 3.3. README.txt has more information. {missing ?? SDL_GetError()}");
            Environment.Exit(1);
        }

        if (SDL_GetCurrentVideoDriver() == "x11") XFingers.Listen(window);
        SDL_GL_SetSwapInterval(pictures);
        SDL_SetWindowMinimumSize(window, (int)(MinHeight * Screen.MinAspect), MinHeight);
        GL.Bind();
        FindResetStatus();
        Device.GraphicsName = Marshal.PtrToStringUTF8(GL.GetString(GL.Renderer)) ?? "";
        IsOpen = true;
    }

    static void SetHints()
    {
        // The game shows the text being composed, the system the list of candidates.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8); // Until the game is being played.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);

        // Otherwise, each finger would also arrive as a mouse, and a pen as both mouse and finger.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);

        // On desktops that intercept clicks, X11 would report quick clicks twice: as core events and through the XInput2 extension.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);

        // Avoids an error message from the Wayland library, which isn't needed here.
        if (OperatingSystem.IsLinux() && !HasWayland) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);

        // GNOME and others draw no frame around Wayland windows. The library that draws one sometimes keeps the window from opening.
        if (HasWayland && !IsKde) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,wayland"u8);
    }

    /// <summary>Returns the size with which to create the window, and presets the screen's size if it follows the window.</summary>
    static Vector2 InitialSize(HostOptions options)
    {
        if (options.IsStepped) return new(MinHeight * Screen.MinAspect, MinHeight);

        var size = (LastBounds() ?? DefaultBounds()).Size;
        if (options.Height == null) PresetSize(size);
        return size;
    }
}
