using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Receives fingers on a touch screen under X11. The window library's own support is turned off, as it can report quick mouse clicks twice.
/// Without this class, the system turns the first finger into a mouse and ignores the second.
/// </summary>
static unsafe class XFingers
{
    const int AllMasterDevices = 1;
    const int ExtensionEvent = 35;
    const int Begin = 18, Update = 19, End = 20;

    /// <summary>
    /// Flag of a finger that also moves the mouse pointer. The first finger on a touchpad never has it, as the pad itself moves the mouse.
    /// </summary>
    const int EmulatesMouse = 1 << 17;

    /// <summary>The id used for the touch screen, which the window library doesn't know.</summary>
    public const SDL_TouchID TouchScreen = (SDL_TouchID)1;

    static readonly HashSet<int> down = [];

    /// <param name="window">Must be an X11 window.</param>
    public static void Listen(SDL_Window* window)
    {
        if (!NativeLibrary.TryLoad("libXi.so.6", out nint library)) return;

        var queryVersion = (delegate* unmanaged[Cdecl]<nint, int*, int*, int>)NativeLibrary.GetExport(library, "XIQueryVersion");
        var selectEvents = (delegate* unmanaged[Cdecl]<nint, nint, EventMask*, int, int>)NativeLibrary.GetExport(library, "XISelectEvents");
        var properties = SDL_GetWindowProperties(window);
        nint display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        nint number = (nint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);

        int major = 2, minor = 2; // The first version with touch support.
        if (queryVersion(display, &major, &minor) != 0 || (major, minor).CompareTo((2, 2)) < 0) return;

        int kinds = 1 << Begin | 1 << Update | 1 << End;
        EventMask mask = new(AllMasterDevices, sizeof(int), (nint)(&kinds));
        selectEvents(display, number, &mask, 1);
        SDL_SetX11EventHook(&HandleEvent, 0);
    }

    /// <summary>
    /// Called before the window library handles an event; returning false skips it. Fingers are added to the library's own queue, to keep
    /// them in order with the mouse events.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool HandleEvent(nint data, nint next)
    {
        var cookie = (Cookie*)next;
        if (cookie->Type != ExtensionEvent || cookie->Kind is not (Begin or Update or End) || cookie->Data == 0) return true;

        var touch = *(TouchEvent*)cookie->Data;
        bool isOnScreen = (touch.Flags & EmulatesMouse) != 0 || down.Count > 0;
        if (cookie->Kind == Begin && isOnScreen) down.Add(touch.Finger);
        if (down.Contains(touch.Finger)) PushEvent(cookie->Kind, touch);
        if (cookie->Kind == End) down.Remove(touch.Finger);
        return false;
    }

    static void PushEvent(int kind, TouchEvent touch)
    {
        var place = new Vector2((float)touch.X, (float)touch.Y) / Window.Size;
        SDL_Event touchEvent = default;
        touchEvent.tfinger = new()
        {
            type = kind switch
            {
                Begin => SDL_EventType.SDL_EVENT_FINGER_DOWN,
                Update => SDL_EventType.SDL_EVENT_FINGER_MOTION,
                _ => SDL_EventType.SDL_EVENT_FINGER_UP,
            },
            touchID = TouchScreen,
            fingerID = (SDL_FingerID)touch.Finger,
            x = place.X,
            y = place.Y,
        };
        SDL_PushEvent(&touchEvent);
    }

    // The structures of X11, in which a C "long" is as large as a pointer.

    readonly record struct EventMask(int Device, int Length, nint Bits);

    readonly record struct Cookie(
        int Type, nint Serial, int IsSent, nint Display, int Extension, int Kind, uint Number, nint Data);

    readonly record struct TouchEvent(
        int Type, nint Serial, int IsSent, nint Display, int Extension, int Kind, nint Time,
        int Device, int Source, int Finger, nint Root, nint Window, nint Child,
        double RootX, double RootY, double X, double Y, int Flags);
}
