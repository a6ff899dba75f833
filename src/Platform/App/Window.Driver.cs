using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

// A graphics driver starts anew after a hang or an update. All that it was given to draw with is lost then, and the window would stay as it
// was, or black.
static unsafe partial class Window
{
    /// <summary>In frames: how often the driver is asked.</summary>
    const int AskingPeriod = 60;

    /// <summary>In tenths of a second: how long it may take to come back.</summary>
    const int LongestReset = 100;

    /// <summary>Gives 0 while all is well. Null where the driver doesn't tell.</summary>
    static delegate* unmanaged<int> resetStatus;

    /// <summary>Whether the driver has started anew. This process can't show anything any more.</summary>
    public static bool HasLostDriver { get; private set; }

    /// <summary>Checks now and then whether the driver has started anew, and waits until it is back.</summary>
    public static void AskDriver()
    {
        if (resetStatus == null || Clock.Frame % AskingPeriod != 0 || resetStatus() == 0) return;

        HasLostDriver = true;
        for (int tries = 0; tries < LongestReset && resetStatus() != 0; tries++) Thread.Sleep(100);
    }

    /// <param name="tellsReset">Whether the driver is to tell when it has started anew. Some refuse that.</param>
    static bool TryCreateContext(bool tellsReset)
    {
        var notice = tellsReset
            ? SDL_GLContextResetNotification.SDL_GL_CONTEXT_RESET_LOSE_CONTEXT
            : SDL_GLContextResetNotification.SDL_GL_CONTEXT_RESET_NO_NOTIFICATION;
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION, (int)notice);
        SDL_EGL_SetAttributeCallbacks(null, null, tellsReset ? &WishForNotice : null, 0);
        return SDL_GL_CreateContext(window) != null;
    }

    /// <summary>Says the same once more for Wayland, where the window library leaves it out. It frees the list.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int* WishForNotice(nint data, nint display, nint config)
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
        if (resetStatus != null && resetStatus() != 0) resetStatus = null; // What is lost from the start can't be believed.
    }
}
