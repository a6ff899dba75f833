using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>What the mouse can do with an object, as indicated by the pointer.</summary>
public enum Hand
{
    None,

    /// <summary>It can be dragged, like the whole map. The pointer only indicates this during the drag.</summary>
    Drag,
    Click,
    Type,

    /// <summary>The object can be picked up.</summary>
    Open,

    /// <summary>The object is being carried or moved.</summary>
    Closed,
}

/// <summary>What the mouse can do at a point of the screen.</summary>
/// <param name="Thing">The object concerned, which is highlighted.</param>
public readonly record struct Reach(Hand Hand, SceneObject? Thing = null)
{
    public static implicit operator Reach(Hand hand) => new(hand);
}

/// <summary>
/// Sets the mouse pointer. The window library has no pointers for hands that pick up or hold something, so the game provides them.
/// </summary>
static unsafe class MousePointer
{
    const int Size = 32;

    static readonly Dictionary<Hand, nint> pictures = [];

    /// <summary>The current pointer. Also set if there is no window.</summary>
    public static Hand Shown { get; private set; }

    public static void Show(Hand hand)
    {
        if (hand == Shown) return;

        Shown = hand;
        if (!Window.IsShown) return;

        nint picture = pictures.GetOrAdd(hand, static missing => (nint)CursorFor(missing));
        SDL_SetCursor((SDL_Cursor*)picture);
    }

    static SDL_Cursor* CursorFor(Hand hand) => hand switch
    {
        Hand.Click => SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER),
        Hand.Type => SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT),
        Hand.Open => Draw(Host.Options.OpenHand),
        Hand.Closed => Draw(Host.Options.ClosedHand),
        _ => SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT),
    };

    static SDL_Cursor* Draw(string path)
    {
        SDL_Cursor* cursor = null;
        if (path != "" && Content.Load<Picture>(path) is { Drawing: { } drawing })
        {
            int size = (int)(Size * Window.PointerScale);
            var surface = Window.ToSurface(drawing, size);
            if (Window.Density > 1) AddHighDensityImage(surface, drawing);
            cursor = SDL_CreateColorCursor(surface, size / 2, size / 2);
            SDL_DestroySurface(surface);
        }

        return cursor != null ? cursor : SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_MOVE);
    }

    /// <summary>Adds a version with twice the resolution for high-density displays. Both appear in the same size.</summary>
    static void AddHighDensityImage(SDL_Surface* surface, Drawing drawing)
    {
        var dense = Window.ToSurface(drawing, 2 * surface->w);
        SDL_AddSurfaceAlternateImage(surface, dense);
        SDL_DestroySurface(dense);
    }
}
