using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Platform;

// How many frames there are, and when each is due.
static unsafe partial class Window
{
    /// <summary>Frames a second.</summary>
    const int UsualRate = 60, HurriedRate = 500, UnwatchedRate = 30;

    /// <summary>How long a player who has turned to another window may still be watching this one.</summary>
    const float WatchedSeconds = 60;

    /// <summary>When the last frame was due.</summary>
    static long lastFrame;

    /// <summary>When a frame was last shown.</summary>
    static long lastShown;

    /// <summary>When the player last had the window before him.</summary>
    static long lastFocus;

    /// <summary>How many pictures the display shows in each frame; 0 if none waits for it.</summary>
    static int pictures = 1;

    /// <summary>
    /// X11 stands on Wayland, which keeps each frame of a window that nobody can see for a second. Such a one never has the keyboard.
    /// </summary>
    static bool isByWayland;

    /// <summary>False for a frame that needn't be drawn, since it follows too soon.</summary>
    public static bool IsDue => !App.Hurries || Stopwatch.GetElapsedTime(lastShown).TotalSeconds >= 1.0 / UsualRate;

    static bool IsWatched =>
        !Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)
        && Stopwatch.GetElapsedTime(lastFocus).TotalSeconds < WatchedSeconds;

    /// <summary>Pictures a second; 0 where it doesn't say.</summary>
    static float DisplayRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
            return mode == null ? 0 : mode->refresh_rate;
        }
    }

    /// <summary>Sleeps until the next frame is due. While nobody looks there are fewer.</summary>
    public static void Pace()
    {
        bool waits = HasFocus || !isByWayland;
        var rhythm = Rhythm.On(waits ? DisplayRate : 0, ChooseRate());
        if (Changes.Apply(ref pictures, waits ? rhythm.Pictures : 0)) SDL_GL_SetSwapInterval(pictures);

        long period = (long)(Stopwatch.Frequency * rhythm.Sleep);
        long now = Stopwatch.GetTimestamp();
        lastFrame = Math.Max(lastFrame + period, now);
        Thread.Sleep(Stopwatch.GetElapsedTime(now, lastFrame));
    }

    /// <summary>How many frames a second there should be now.</summary>
    static int ChooseRate()
    {
        if (App.Hurries) return HurriedRate;

        if (HasFocus) lastFocus = Stopwatch.GetTimestamp();
        int rate = App.TargetFrameRate > 0 ? App.TargetFrameRate : UsualRate;
        return IsWatched ? rate : Math.Min(rate, UnwatchedRate);
    }
}
