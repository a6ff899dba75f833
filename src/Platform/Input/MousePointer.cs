using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>The desktop's own picture of the mouse: a hand over what answers a click, a bar over what takes letters.</summary>
static unsafe class MousePointer
{
    static readonly Dictionary<SDL_SystemCursor, nint> pictures = [];

    public static void ShowFor(SceneObject? pointedAt)
    {
        if (!Window.IsShown) return;

        var shape = pointedAt is null ? SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT
            : pointedAt.Find<InputField>() != null ? SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT
            : SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER;
        if (!pictures.TryGetValue(shape, out nint picture)) pictures[shape] = picture = (nint)SDL_CreateSystemCursor(shape);
        SDL_SetCursor((SDL_Cursor*)picture);
    }
}
