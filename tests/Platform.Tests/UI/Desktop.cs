using SDL;
using static SDL.SDL3;

namespace Platform.Tests;

/// <summary>Sends the window the events of a desktop.</summary>
static class Desktop
{
    /// <summary>Clicks in the middle of the window, with no time between press and release.</summary>
    public static unsafe void Click(SDLButton button = SDLButton.SDL_BUTTON_LEFT)
    {
        int width, height;
        SDL_GetWindowSize((SDL_Window*)Window.Handle, &width, &height);
        foreach (bool down in (bool[])[true, false])
        {
            var told = new SDL_Event
            {
                button = new()
                {
                    type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
                    button = (byte)button, down = down, x = width / 2f, y = height / 2f,
                },
            };
            SDL_PushEvent(&told);
        }

        WindowInput.Poll();
    }

    /// <summary>Moves the mouse out of the window at the bottom left. Its last position and the leave event arrive together.</summary>
    public static unsafe void Leave()
    {
        var moved = new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, y = Window.Size.Y - 1 } };
        SDL_PushEvent(&moved);
        var left = new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE } };
        SDL_PushEvent(&left);
        WindowInput.Poll();
    }
}
