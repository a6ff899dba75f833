using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Platform;

// Frame rate and timing.
static unsafe partial class Window
{
    /// <summary>Frames per second.</summary>
    const int DefaultRate = 60, UncappedRate = 500, UnwatchedRate = 30;

    /// <summary>How long the player is assumed to keep watching this window after switching to another one.</summary>
    const float WatchedSeconds = 60;

    /// <summary>When the last frame was due, as a timestamp.</summary>
    static long lastFrame;

    /// <summary>When a frame was last shown, as a timestamp.</summary>
    static long lastShown;

    /// <summary>When the window last had keyboard focus, as a timestamp.</summary>
    static long lastFocus;

    /// <summary>Number of display refreshes per frame; 0 if frames don't wait for the display.</summary>
    static int pictures = 1;

    /// <summary>
    /// Whether X11 runs on top of Wayland, which holds back each frame of an invisible window for a second. To avoid that, frames don't
    /// wait for the display while the window lacks keyboard focus.
    /// </summary>
    static bool isXWayland;

    /// <summary>Whether to draw this frame. While <see cref="App.IsUncapped"/>, false if the last one was drawn too recently.</summary>
    public static bool IsDue => !App.IsUncapped || Stopwatch.GetElapsedTime(lastShown).TotalSeconds >= 1.0 / DefaultRate;

    static bool IsWatched =>
        !Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)
        && Stopwatch.GetElapsedTime(lastFocus).TotalSeconds < WatchedSeconds;

    /// <summary>Refreshes per second; 0 if unknown.</summary>
    static float DisplayRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
            return mode == null ? 0 : mode->refresh_rate;
        }
    }

    /// <summary>Sleeps until the next frame is due. The frame rate is lower while nobody is watching.</summary>
    public static void Pace()
    {
        bool waits = HasFocus || !isXWayland;
        var rhythm = FramePacing.On(waits ? DisplayRate : 0, ChooseRate());
        if (Changes.Apply(ref pictures, waits ? rhythm.Pictures : 0)) SDL_GL_SetSwapInterval(pictures);

        long period = (long)(Stopwatch.Frequency * rhythm.Sleep);
        long now = Stopwatch.GetTimestamp();
        lastFrame = Math.Max(lastFrame + period, now);
        Thread.Sleep(Stopwatch.GetElapsedTime(now, lastFrame));
    }

    /// <summary>Returns the wanted number of frames per second.</summary>
    static int ChooseRate()
    {
        if (App.IsUncapped) return UncappedRate;

        if (HasFocus) lastFocus = Stopwatch.GetTimestamp();
        int rate = App.TargetFrameRate > 0 ? App.TargetFrameRate : DefaultRate;
        return IsWatched ? rate : Math.Min(rate, UnwatchedRate);
    }
}
