namespace Skeln;

/// <summary>Handles a pointer event. <paramref name="go"/> is always the object of the listener itself.</summary>
public delegate void UIEvent(SceneObject go, PointerData data);

/// <summary>Handles a selection. <paramref name="data"/> is null if the selection was made by code.</summary>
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
