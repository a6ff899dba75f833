using SDL;
using static SDL.SDL3;

namespace Platform.Tests;

/// <summary>What the desktop tells the window.</summary>
static class Desktop
{
    /// <summary>In the middle of the window, without time between down and up.</summary>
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
}
