using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>Converts the window's mouse, touch and keyboard events to <see cref="Input"/>.</summary>
static unsafe class WindowInput
{
    static readonly Dictionary<SDL_Keycode, Key> editKeys = new()
    {
        [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace,
        [SDL_Keycode.SDLK_DELETE] = Key.Delete,
        [SDL_Keycode.SDLK_RETURN] = Key.Enter,
        [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_LEFT] = Key.Left,
        [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_UP] = Key.Up,
        [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_HOME] = Key.Home,
        [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_TAB] = Key.Tab,
        [SDL_Keycode.SDLK_PAGEUP] = Key.PageUp,
        [SDL_Keycode.SDLK_PAGEDOWN] = Key.PageDown,
    };

    static readonly Dictionary<SDL_Keycode, Key> shortcuts = new()
    {
        [SDL_Keycode.SDLK_A] = Key.SelectAll,
        [SDL_Keycode.SDLK_C] = Key.Copy,
        [SDL_Keycode.SDLK_X] = Key.Cut,
        [SDL_Keycode.SDLK_V] = Key.Paste,
    };

    /// <summary>Whether an input method is composing text, so that it gets the keys.</summary>
    static bool composing;

    /// <summary>Reads the window's events and passes them on.</summary>
    public static void Poll()
    {
        var field = UIInput.Selected?.Find<InputField>();
        Window.SetTextInput(field is { IsFocused: true } ? field.CaretOnScreen : null);
        composing &= Window.HasTextInput;

        SDL_Event next;
        while (SDL_PollEvent(&next)) Take(next);
    }

    static void Take(in SDL_Event next)
    {
        switch (next.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                Window.WasClosed = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                Input.AddLeave();
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Input.AddTouch(0, Window.ToScreen(new(next.motion.x, next.motion.y)), TouchPhase.Moved);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                HandleButton(next.button);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleFinger(next.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                bool isAcross = (SDL_GetModState() & SDL_Keymod.SDL_KMOD_SHIFT) != 0 && next.wheel.x == 0;
                Input.AddWheel(isAcross ? new(-next.wheel.y, 0) : new(next.wheel.x, next.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                string composed = Marshal.PtrToStringUTF8((nint)next.edit.text) ?? "";
                composing = composed != "";
                Input.AddKey(new(Key.Compose, composed));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                composing = false;
                Input.AddKey(new(Key.Text, Marshal.PtrToStringUTF8((nint)next.text.text) ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !composing:
                HandleKey(next.key);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when editKeys.TryGetValue(next.key.key, out var key):
                Input.ReleaseKey(key);
                break;
        }
    }

    static void HandleButton(SDL_MouseButtonEvent button)
    {
        if (button.Button == SDLButton.SDL_BUTTON_LEFT)
            Input.AddTouch(0, Window.ToScreen(new(button.x, button.y)), button.down ? TouchPhase.Began : TouchPhase.Ended);
        else if (button.Button == SDLButton.SDL_BUTTON_MIDDLE && button.down)
            Input.AddMiddle();
        else if (button.Button == SDLButton.SDL_BUTTON_X1 && button.down)
            Input.AddBack();
    }

    static void HandleFinger(SDL_TouchFingerEvent finger)
    {
        // A touchpad also reports its fingers, but they already move the mouse.
        bool isOnScreen = finger.touchID == XFingers.TouchScreen
            || SDL_GetTouchDeviceType(finger.touchID) == SDL_TouchDeviceType.SDL_TOUCH_DEVICE_DIRECT;
        if (!isOnScreen) return;

        var phase = finger.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Canceled,
        };
        Fingers.Take((ulong)finger.fingerID, Window.ToScreen(new Vector2(finger.x, finger.y) * Window.Size), phase);
    }

    static void HandleKey(SDL_KeyboardEvent pressed)
    {
        if (!pressed.repeat && pressed.key == SDL_Keycode.SDLK_ESCAPE) Input.AddBack();
        if (!pressed.repeat && pressed.key == SDL_Keycode.SDLK_F11) Window.ToggleFullScreen();

        bool hasShift = (pressed.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0;
        bool hasAlt = (pressed.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;
        bool hasControl = (pressed.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0;

        // On some keyboards, Control and Alt together type letters.
        bool isCommand = hasControl && !hasAlt;
        var keys = isCommand ? shortcuts : editKeys;
        if (keys.TryGetValue(pressed.key, out var key))
            Input.AddKey(new(key, Shift: hasShift, IsRepeat: pressed.repeat));
        else if (!isCommand && !Window.HasTextInput)
            AddLetter(pressed.key);
    }

    /// <summary>The system only sends text while a text field is active. Otherwise, letters are keyboard commands, as on the map.</summary>
    static void AddLetter(SDL_Keycode code)
    {
        bool isPrintable = (int)code is >= ' ' and < 127;
        if (isPrintable) Input.AddKey(new(Key.Text, ((char)code).ToString()));
    }
}
