namespace Platform;

/// <summary>
/// Up comes at the release, or at once when a drag begins that belongs to another object. One that declines leaves the press to the objects
/// above.
/// </summary>
public interface IPressHandler
{
    bool TakesPress => true;
    void OnPointerDown(PointerData data);
    void OnPointerUp(PointerData data);
}

/// <summary>
/// After the release, when it is over the object that was pressed. One that declines leaves the click to the objects above.
/// </summary>
public interface IClickHandler
{
    bool TakesClick => true;

    /// <summary>Whether anything comes of a click now. Only then the mouse shows that one can click.</summary>
    bool AnswersClick => TakesClick;

    void OnPointerClick(PointerData data);
}

/// <summary>The pointer has left the object and all below it.</summary>
public interface IExitHandler
{
    void OnPointerExit(PointerData data);
}

/// <summary>
/// The mouse points at the object, with no button down, or no longer does. Only one that answers a click hears it. It also becomes lighter,
/// by itself.
/// </summary>
public interface IHoverHandler
{
    void OnHover(bool isPointedAt);
}

/// <summary>A drag has ended over the object.</summary>
public interface IDropHandler
{
    void OnDrop(PointerData data);
}

/// <summary>
/// The wheel has turned over the object, or a key that scrolls has gone down. One that declines leaves it to the objects above.
/// </summary>
public interface IScrollHandler
{
    bool TakesScroll(PointerData data) => true;
    void OnScroll(PointerData data);

    /// <summary>Goes on by so much that way; right and up are positive. False when it doesn't go there.</summary>
    bool Go(Vector2 way, Stride stride) => false;
}

/// <summary>
/// Beside a scroll area that shows one thing after the other: the wheel and the keys turn to the next one, in place of scrolling.
/// </summary>
public interface ITurnHandler
{
    void Turn(int by);
}

/// <summary>How far a key scrolls: an arrow, Page up and Page down, Home and End.</summary>
public enum Stride { Line, Page, End }

/// <summary>The data is null when code has changed the selection.</summary>
public interface ISelectHandler
{
    void OnSelect(PointerData? data);
    void OnDeselect(PointerData? data);
}

/// <summary>TakesDrag is asked at the start of each drag; one that declines leaves it to the objects above.</summary>
public interface IDragHandler
{
    bool TakesDrag => true;
    void OnBeginDrag(PointerData data) { }
    void OnDrag(PointerData data) { }
    void OnEndDrag(PointerData data) { }
}

/// <summary>False: touches pass through.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screenPoint, Camera? camera);
}

/// <summary>Hears of a press anywhere below it, before it is known whether a drag follows: a finger stops a gliding list.</summary>
interface IGrabHandler
{
    void OnGrab();
}
