namespace Platform;

/// <summary>
/// Handles presses on the object. Up is called on release, or as soon as a drag begins that belongs to another object. If AcceptsPress is
/// false, the press goes to the objects above.
/// </summary>
public interface IPressHandler
{
    bool AcceptsPress => true;
    void OnPointerDown(PointerData data);
    void OnPointerUp(PointerData data);
}

/// <summary>
/// Handles clicks: presses that end over the object where they began, unless they have dragged another one. If AcceptsClick is false, the
/// click goes to the objects above.
/// </summary>
public interface IClickHandler
{
    bool AcceptsClick => true;

    /// <summary>Whether a click would currently have an effect.</summary>
    bool RespondsToClick => AcceptsClick;

    void OnPointerClick(PointerData data);
}

/// <summary>Called when a finger, or the mouse with its button down, has left the object and everything below it.</summary>
public interface IExitHandler
{
    void OnPointerExit(PointerData data);
}

/// <summary>
/// Called when the mouse starts pointing at the object, and when it stops doing so or a press begins. Only objects that the mouse can do
/// something with are notified; they are also highlighted automatically.
/// </summary>
public interface IHoverHandler
{
    void OnHover(bool isPointedAt);
}

/// <summary>Called when a drag ends over the object, unless it was cancelled or counts as a click.</summary>
public interface IDropHandler
{
    void OnDrop(PointerData data);
}

/// <summary>Handles the wheel over the object, and keys that scroll. If the handler declines, the objects above are asked.</summary>
public interface IScrollHandler
{
    bool AcceptsScroll(PointerData data) => true;
    void OnScroll(PointerData data);

    /// <summary>Scrolls by one stride in that direction; right and up are positive. Returns false if it can't scroll that way.</summary>
    bool Go(Vector2 way, Stride stride) => false;
}

/// <summary>
/// Belongs on the same object as a scroll area that shows one page at a time. Wheel and keys then turn the page instead of scrolling.
/// </summary>
public interface ITurnHandler
{
    void Turn(int by);
}

/// <summary>How far a key scrolls: an arrow, Page up and Page down, Home and End.</summary>
public enum Stride { Line, Page, End }

/// <summary>Called when the object is selected or deselected. The data is null if code changed the selection.</summary>
public interface ISelectHandler
{
    void OnSelect(PointerData? data);
    void OnDeselect(PointerData? data);
}

/// <summary>Handles drags. AcceptsDrag is checked at the start of each; if it is false, the drag goes to the objects above.</summary>
public interface IDragHandler
{
    bool AcceptsDrag => true;
    void OnBeginDrag(PointerData data) { }
    void OnDrag(PointerData data) { }
    void OnEndDrag(PointerData data) { }
}

/// <summary>Decides which touches hit the object. The others pass through it.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screenPoint, Camera? camera);
}

/// <summary>
/// Called for a press on the object or below it, even before it turns out to be a drag, for instance to stop a gliding list. Only the
/// nearest such object above the press is notified.
/// </summary>
interface IGrabHandler
{
    void OnGrab();
}
