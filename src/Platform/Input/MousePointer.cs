using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>What the mouse can do with something. The pointer's picture says so.</summary>
public enum Hand
{
    None,

    /// <summary>A drag moves it, as it does a whole map. The pointer shows that only while it does.</summary>
    Drag,
    Click,
    Type,

    /// <summary>The thing can be picked up.</summary>
    Open,

    /// <summary>The thing is being carried or moved.</summary>
    Closed,
}

/// <summary>What the mouse can do at a point of a world beneath the interface.</summary>
/// <param name="Thing">The one that it would do it with. It becomes lighter.</param>
public readonly record struct Reach(Hand Hand, SceneObject? Thing = null)
{
    public static implicit operator Reach(Hand hand) => new(hand);
}

/// <summary>The picture of the mouse. Desktops have none for a hand that holds something, so the game brings those.</summary>
static unsafe class MousePointer
{
    const int Size = 32;

    static readonly Dictionary<Hand, nint> pictures = [];

    /// <summary>The picture that it has now, or would have if there were a window.</summary>
    public static Hand Shown { get; private set; }

    public static void Show(Hand hand)
    {
        if (hand == Shown) return;

        Shown = hand;
        if (!Window.IsShown) return;

        nint picture = pictures.GetOrAdd(hand, static missing => (nint)PictureOf(missing));
        SDL_SetCursor((SDL_Cursor*)picture);
    }

    static SDL_Cursor* PictureOf(Hand hand) => hand switch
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
            if (Window.Density > 1) AddDense(surface, drawing);
            cursor = SDL_CreateColorCursor(surface, size / 2, size / 2);
            SDL_DestroySurface(surface);
        }

        return cursor != null ? cursor : SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_MOVE);
    }

    /// <summary>Gives a dense display the picture with twice the pixels. It shows both in the same size.</summary>
    static void AddDense(SDL_Surface* surface, Drawing drawing)
    {
        var dense = Window.ToSurface(drawing, 2 * surface->w);
        SDL_AddSurfaceAlternateImage(surface, dense);
        SDL_DestroySurface(dense);
    }
}
