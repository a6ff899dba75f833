using SDL;
using static SDL.SDL3;

namespace Platform;

// Saves the window's position and size for the next start.
static unsafe partial class Window
{
    /// <summary>
    /// Share of the display's width and height that a new window may use. The rest is left for its title bar and the desktop's own bars.
    /// </summary>
    const float DisplayShare = .9f;

    /// <summary>Keys under which earlier versions stored the contents of <see cref="PlaceFile"/>.</summary>
    const string PlaceKey = "window_place", StateKey = "window_state";

    static readonly Lazy<(string Place, WindowState State)> lastTime = new(ReadLastState);

    /// <summary>Position and size of the window while it is neither maximized nor full screen.</summary>
    static Rect restoredBounds;

    /// <summary>
    /// The first line holds left, top, width and height of the window when neither full screen nor maximized, the second line its state.
    /// This is a separate file because the first picture would otherwise have to wait for the settings.
    /// </summary>
    static string PlaceFile => Path.Combine(Folders.Data, "window.txt");

    static WindowState State =>
        Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) ? WindowState.Full
        : Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) ? WindowState.Maximized
        : WindowState.Free;

    /// <summary>
    /// Reads the window's settings now. <see cref="Open"/>, which runs on another thread, could otherwise read them while the game uses the
    /// key store, which isn't thread-safe.
    /// </summary>
    public static void ReadSettings() => _ = lastTime.Value;

    /// <summary>Saves the window's place and state for the next start.</summary>
    public static void SaveSettings()
    {
        if (!IsShown) return;

        // The window may have been maximized on a different display.
        var state = State;
        var area = restoredBounds;
        if (state != WindowState.Free) area = FitToDisplay(BoundsOf(SDL_GetDisplayForWindow(window)), area);
        string place = FormattableString.Invariant($"{area.X} {area.Y} {area.Width} {area.Height}");
        if ((place, state) == lastTime.Value && File.Exists(PlaceFile)) return;

        try
        {
            SafeFile.Write(PlaceFile, $"{place}\n{state}");
        }
        catch (IOException refusal)
        {
            Log.Warning($"The window's position can't be saved: {refusal.Message}");
        }
    }

    /// <summary>Moves and shrinks the area so that it fits on the display, including its title bar.</summary>
    public static Rect FitToDisplay(Rect display, Rect area)
    {
        var size = Vector2.Min(area.Size, display.Size);
        var corner = Vector2.Clamp(area.Min, display.Min, display.Max - size);
        if (corner.Y == area.Y && corner.Y > display.Y) return new(corner.X, corner.Y, size.X, size.Y);

        // The title bar needs room above the area.
        float top = Math.Max(corner.Y, display.Y + MathF.Round(display.Height * (1 - DisplayShare) / 2));
        return new(corner.X, top, size.X, Math.Min(size.Y, display.Max.Y - top));
    }

    /// <summary>
    /// Whether the size is that of the narrow window with which earlier versions started. If the player never changed it, they get the
    /// current default instead.
    /// </summary>
    public static bool IsFormerDefault(Vector2 display, Vector2 size)
    {
        float height = MathF.Floor(Math.Max(display.Y * DisplayShare, MinHeight));
        return size == new Vector2(MathF.Round(height * Screen.MinAspect), height);
    }

    static Rect DefaultBounds()
    {
        var display = BoundsOf(SDL_GetPrimaryDisplay());
        var size = Fit(Vector2.Max(display.Size * DisplayShare, new(MinHeight))).Size;
        var corner = display.Min + (display.Size - size) / 2;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    static (string Place, WindowState State) ReadLastState()
    {
        try
        {
            if (File.Exists(PlaceFile) && File.ReadAllLines(PlaceFile) is [var place, var state, ..])
                return (place, Enum.TryParse(state, out WindowState parsed) ? parsed : WindowState.Free);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{PlaceFile} can't be read: {refusal.Message}");
        }

        return (KeyStore.GetString(PlaceKey), (WindowState)KeyStore.GetInt(StateKey));
    }

    /// <summary>The saved place, moved to a display that still exists. Null if the default is to be used instead.</summary>
    static Rect? LastBounds()
    {
        string[] words = lastTime.Value.Place.Split(' ');
        int[] numbers = Array.ConvertAll(words, static word => int.TryParse(word, out int value) ? value : 0);
        if (numbers is not [var left, var top, var width, var height] || width <= 0 || height < MinHeight) return null;

        var area = new SDL_Rect { x = left, y = top, w = width, h = height };
        var display = SDL_GetDisplayForRect(&area);
        if (IsFormerDefault(BoundsOf(display).Size, new(width, height))) return null;

        SDL_Rect room;
        SDL_GetDisplayUsableBounds(display, &room);
        return FitToDisplay(new(room.x, room.y, room.w, room.h), new(left, top, width, height));
    }

    static Rect BoundsOf(SDL_DisplayID display)
    {
        SDL_Rect room;
        SDL_GetDisplayBounds(display, &room);
        return new(room.x, room.y, room.w, room.h);
    }

    static void UpdateBounds()
    {
        int left, top;
        SDL_GetWindowPosition(window, &left, &top);
        if (State == WindowState.Free) restoredBounds = new(left, top, Size.X, Size.Y);
    }
}

/// <summary>Free: neither maximized nor full screen.</summary>
enum WindowState { Free, Maximized, Full }
