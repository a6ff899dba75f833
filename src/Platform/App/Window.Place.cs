using SDL;
using static SDL.SDL3;

namespace Platform;

// Where the window stands, from one start to the next.
static unsafe partial class Window
{
    /// <summary>What a first window takes of the display's height. The rest is left to its title bar and the desktop's own bars.</summary>
    const float ShareOfDisplay = .9f;

    /// <summary>Where earlier versions kept what <see cref="PlaceFile"/> says.</summary>
    const string PlaceKey = "window_place", StateKey = "window_state";

    static readonly Lazy<(string Place, WindowState State)> lastTime = new(ReadLastTime);

    /// <summary>Where it stands, or stood before it was enlarged.</summary>
    static Rect freePlace;

    /// <summary>
    /// Left, top, width and height while the window is neither full nor maximized, and in a second line which of these it is. A file of
    /// its own, since the first picture would wait for the settings.
    /// </summary>
    static string PlaceFile => Path.Combine(Folders.Data, "window.txt");

    static WindowState State =>
        Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) ? WindowState.Full
        : Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) ? WindowState.Maximized
        : WindowState.Free;

    /// <summary>
    /// Reads the window's settings, once, for <see cref="Open"/> on another thread: the key store serves only one at a time.
    /// </summary>
    public static void Recall() => _ = lastTime.Value;

    /// <summary>Has the next start open it as it stands now.</summary>
    public static void Remember()
    {
        if (!IsShown) return;

        // The window may have been enlarged on another display than it had stood on.
        var state = State;
        var area = freePlace;
        if (state != WindowState.Free) area = Within(BoundsOf(SDL_GetDisplayForWindow(window)), area);
        string place = FormattableString.Invariant($"{area.X} {area.Y} {area.Width} {area.Height}");
        if ((place, state) == lastTime.Value && File.Exists(PlaceFile)) return;

        try
        {
            SafeFile.Write(PlaceFile, $"{place}\n{state}");
        }
        catch (IOException refusal)
        {
            Log.Warning($"The window's place is forgotten: {refusal.Message}");
        }
    }

    /// <summary>The area, moved and shrunk so that all of it lies on the display, and its title bar too.</summary>
    public static Rect Within(Rect display, Rect area)
    {
        var size = Vector2.Min(area.Size, display.Size);
        var corner = Vector2.Clamp(area.Min, display.Min, display.Max - size);
        if (corner.Y == area.Y && corner.Y > display.Y) return new(corner.X, corner.Y, size.X, size.Y);

        // It comes from a taller display, or its place isn't known.
        float top = Math.Max(corner.Y, display.Y + MathF.Round(display.Height * (1 - ShareOfDisplay) / 2));
        return new(corner.X, top, size.X, Math.Min(size.Y, display.Max.Y - top));
    }

    /// <summary>
    /// Whether a window of that size is the narrow one with which earlier versions began. Whoever never changed it gets today's first one.
    /// </summary>
    public static bool IsChosenForPlayer(Vector2 display, Vector2 size)
    {
        float height = MathF.Floor(Math.Max(display.Y * ShareOfDisplay, LeastHeight));
        return size == new Vector2(MathF.Round(height * Screen.Narrowest), height);
    }

    static Rect FirstPlace()
    {
        var display = BoundsOf(SDL_GetPrimaryDisplay());
        var size = Fit(Vector2.Max(display.Size * ShareOfDisplay, new(LeastHeight))).Size;
        var corner = display.Min + (display.Size - size) / 2;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    static (string Place, WindowState State) ReadLastTime()
    {
        try
        {
            if (File.Exists(PlaceFile) && File.ReadAllLines(PlaceFile) is [var place, var state, ..])
                return (place, Enum.TryParse(state, out WindowState known) ? known : WindowState.Free);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{PlaceFile} can't be read: {refusal.Message}");
        }

        return (KeyStore.GetString(PlaceKey), (WindowState)KeyStore.GetInt(StateKey));
    }

    /// <summary>Null when there is none. The display that it stood on may be gone by now.</summary>
    static Rect? PlaceOfLastTime()
    {
        string[] words = lastTime.Value.Place.Split(' ');
        int[] numbers = Array.ConvertAll(words, static word => int.TryParse(word, out int value) ? value : 0);
        if (numbers is not [var left, var top, var width, var height] || width <= 0 || height < LeastHeight) return null;

        var area = new SDL_Rect { x = left, y = top, w = width, h = height };
        var display = SDL_GetDisplayForRect(&area);
        if (IsChosenForPlayer(BoundsOf(display).Size, new(width, height))) return null;

        SDL_Rect room;
        SDL_GetDisplayUsableBounds(display, &room);
        return Within(new(room.x, room.y, room.w, room.h), new(left, top, width, height));
    }

    static Rect BoundsOf(SDL_DisplayID display)
    {
        SDL_Rect room;
        SDL_GetDisplayBounds(display, &room);
        return new(room.x, room.y, room.w, room.h);
    }

    static void NotePlace()
    {
        int left, top;
        SDL_GetWindowPosition(window, &left, &top);
        if (State == WindowState.Free) freePlace = new(left, top, Size.X, Size.Y);
    }
}

/// <summary>Free: with a size and a place of its own.</summary>
enum WindowState { Free, Maximized, Full }
