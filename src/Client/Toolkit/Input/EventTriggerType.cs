namespace Skeln;

/// <summary>Hears a pointer event. <paramref name="go"/> is always the object of the listener itself.</summary>
public delegate void UIEvent(SceneObject go, PointerData data);

/// <summary>Hears a selection, which has no pointer when code made it.</summary>
public delegate void BaseEvent(SceneObject go, PointerData? data);

public enum EventTriggerType
{
    Up,
    Down,
    Click,
    BeginDrag,
    Drag,
    EndDrag,
    Select,
    Deselect,
    LongPressBegin,
    LongPressInProgress,
    LongPressInterupt,
    LongPressEnd,
}
