using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

// Handles resets of the graphics driver, which happen after a hang or an update. They destroy all graphics resources, so the window would
// freeze or turn black.
static unsafe partial class Window
{
    /// <summary>Number of frames between two checks of the driver.</summary>
    const int CheckInterval = 60;

    /// <summary>How long to wait for the driver after a reset, in tenths of a second.</summary>
    const int MaxResetTime = 100;

    /// <summary>Returns 0 unless the driver was reset. Null if the driver doesn't report resets.</summary>
    static delegate* unmanaged<int> resetStatus;

    /// <summary>Whether the driver was reset. This process can't draw any more then.</summary>
    public static bool HasLostDriver { get; private set; }

    /// <summary>Regularly checks for a driver reset. After one, gives the driver time to recover.</summary>
    public static void CheckDriver()
    {
        if (resetStatus == null || Clock.Frame % CheckInterval != 0 || resetStatus() == 0) return;

        HasLostDriver = true;
        for (int tries = 0; tries < MaxResetTime && resetStatus() != 0; tries++) Thread.Sleep(100);
    }

    /// <param name="tellsReset">Whether to request reset notifications. Some drivers refuse a context with them.</param>
    static bool TryCreateContext(bool tellsReset)
    {
        var notice = tellsReset
            ? SDL_GLContextResetNotification.SDL_GL_CONTEXT_RESET_LOSE_CONTEXT
            : SDL_GLContextResetNotification.SDL_GL_CONTEXT_RESET_NO_NOTIFICATION;
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION, (int)notice);
        SDL_EGL_SetAttributeCallbacks(null, null, tellsReset ? &RequestResetNotice : null, 0);
        return SDL_GL_CreateContext(window) != null;
    }

    /// <summary>Repeats the request for Wayland, where the window library omits it. The library frees the returned list.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int* RequestResetNotice(nint data, nint display, nint config)
    {
        const int strategy = 0x31BD, loseContext = 0x31BF, end = 0x3038;
        int* wishes = (int*)SDL_malloc(3 * sizeof(int));
        wishes[0] = strategy;
        wishes[1] = loseContext;
        wishes[2] = end;
        return wishes;
    }

    static void FindResetStatus()
    {
        if (!SDL_GL_ExtensionSupported("GL_ARB_robustness"u8)) return;

        resetStatus = (delegate* unmanaged<int>)SDL_GL_GetProcAddress("glGetGraphicsResetStatusARB"u8);
        if (resetStatus != null && resetStatus() != 0) resetStatus = null; // A driver that reports a reset from the start isn't reliable.
    }
}
