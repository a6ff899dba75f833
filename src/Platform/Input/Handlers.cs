namespace Platform;

/// <summary>
/// Hears of presses on the object. Up comes at the release, or at once when a drag begins that belongs to another object. A handler that
/// declines leaves the press to the objects above.
/// </summary>
public interface IPressHandler
{
    bool TakesPress => true;
    void OnPointerDown(PointerData data);
    void OnPointerUp(PointerData data);
}

/// <summary>
/// Hears of clicks: presses that end over the object on which they began. A handler that declines leaves the click to the objects above.
/// </summary>
public interface IClickHandler
{
    bool TakesClick => true;

    /// <summary>Whether anything comes of a click now. Only then does the mouse show that one can click.</summary>
    bool AnswersClick => TakesClick;

    void OnPointerClick(PointerData data);
}

/// <summary>Hears when the pointer has left the object and all below it.</summary>
public interface IExitHandler
{
    void OnPointerExit(PointerData data);
}

/// <summary>
/// Hears when the mouse begins or ceases to point at the object, with no button down. Only an object that answers a click hears it. It also
/// becomes lighter, by itself.
/// </summary>
public interface IHoverHandler
{
    void OnHover(bool isPointedAt);
}

/// <summary>Hears when a drag has ended over the object.</summary>
public interface IDropHandler
{
    void OnDrop(PointerData data);
}

/// <summary>
/// Hears when the wheel turns over the object or a key that scrolls goes down. A handler that declines leaves it to the objects above.
/// </summary>
public interface IScrollHandler
{
    bool TakesScroll(PointerData data) => true;
    void OnScroll(PointerData data);

    /// <summary>Goes on by so much that way; right and up are positive. False when it doesn't go there.</summary>
    bool Go(Vector2 way, Stride stride) => false;
}

/// <summary>
/// Stands beside a scroll area that shows one thing after the other, and lets wheel and keys turn to the next one in place of scrolling.
/// </summary>
public interface ITurnHandler
{
    void Turn(int by);
}

/// <summary>How far a key scrolls: an arrow, Page up and Page down, Home and End.</summary>
public enum Stride { Line, Page, End }

/// <summary>Hears when the object is selected or no longer is. The data is null when code has changed the selection.</summary>
public interface ISelectHandler
{
    void OnSelect(PointerData? data);
    void OnDeselect(PointerData? data);
}

/// <summary>Hears of drags. TakesDrag is asked at the start of each; a handler that declines leaves it to the objects above.</summary>
public interface IDragHandler
{
    bool TakesDrag => true;
    void OnBeginDrag(PointerData data) { }
    void OnDrag(PointerData data) { }
    void OnEndDrag(PointerData data) { }
}

/// <summary>Says which touches hit the object; the others pass through.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screenPoint, Camera? camera);
}

/// <summary>Hears of a press anywhere below it, before it is known whether a drag follows: a finger stops a gliding list.</summary>
interface IGrabHandler
{
    void OnGrab();
}
