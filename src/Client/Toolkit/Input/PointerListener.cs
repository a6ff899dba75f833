namespace Skeln;

/// <summary>
/// Common base of both listeners: presses, clicks, drops and selection. All are ignored if a control on the object is disabled.
/// </summary>
public abstract class PointerListener : Component, IPressHandler, IClickHandler, IDropHandler, ISelectHandler
{
    protected delegate UIEvent? Edit(UIEvent? handlers);

    public UIEvent? onUp, onDown, onClick, onDrop;
    public BaseEvent? onSelect, onDeselect;

    /// <summary>
    /// A listener without handlers leaves clicks to the object above, so that a portrait never swallows the clicks of its row.
    /// </summary>
    public bool AcceptsClick => IsNeeded;

    public bool AcceptsPress => IsNeeded;

    /// <summary>See <see cref="Listeners.OnEachClick"/>.</summary>
    public bool AcceptsEachClick { get; set; }

    public virtual bool RespondsToClick => (onClick ?? onDown ?? onUp) != null;

    protected virtual bool IsNeeded => (onClick ?? onDown ?? onUp ?? onDrop) != null;

    /// <summary>False if a control on this object isn't interactable or isn't running. Groups don't matter.</summary>
    public bool Enable()
    {
        var control = SceneObject.Find<Control>();
        return control == null || (control.Interactable && control.IsRunning);
    }

    /// <summary>Adds a handler to the event of that name, such as "onClick". Does nothing if the name is unknown.</summary>
    public void AddListener(string name, UIEvent handler) => Change(name, handlers => handlers + handler);

    /// <summary>Removes a handler or, if none is given, all handlers of the event.</summary>
    public void RemoveListener(string name, UIEvent? handler = null) => Change(name, handlers => Without(handlers, handler));

    public void TriggerEvent(UIEvent? handlers, PointerData data)
    {
        if (handlers != null && Enable()) handlers(SceneObject, data);
    }

    public void TriggerEvent(BaseEvent? handlers, PointerData? data)
    {
        if (handlers != null && Enable()) handlers(SceneObject, data);
    }

    public virtual void OnPointerDown(PointerData data) => TriggerEvent(onDown, data);

    public virtual void OnPointerUp(PointerData data) => TriggerEvent(onUp, data);

    public abstract void OnPointerClick(PointerData data);

    public void OnDrop(PointerData data) => TriggerEvent(onDrop, data);

    public void OnSelect(PointerData? data) => TriggerEvent(onSelect, data);

    public void OnDeselect(PointerData? data) => TriggerEvent(onDeselect, data);

    protected static UIEvent? Without(UIEvent? handlers, UIEvent? handler) => handler == null ? null : handlers - handler;

    protected virtual void Change(string name, Edit edit)
    {
        switch (name)
        {
            case nameof(onUp): onUp = edit(onUp); break;
            case nameof(onDown): onDown = edit(onDown); break;
            case nameof(onClick): onClick = edit(onClick); break;
            case nameof(onDrop): onDrop = edit(onDrop); break;
        }
    }

    /// <summary>
    /// Delays the click to the end of the frame. It is dropped if the object has been hidden or destroyed by then, or no longer accepts
    /// touches, for instance because its window is closing.
    /// </summary>
    protected void ClickAtEndOfFrame(PointerData data)
    {
        if (Enable() && SceneObject.IsActiveInScene) StartRoutine(Steps());

        IEnumerator Steps()
        {
            yield return Wait.EndOfFrame;
            if (CanvasGroup.AllowsTouch(SceneObject)) DeliverClick(data);
        }
    }

    protected virtual void DeliverClick(PointerData data)
    {
        bool isOfInterface = Transform.Alive is RectTransform;
        Refusal.Use(SceneObject, () => Columns.Click(SceneObject, CallHandlers));
        if (isOfInterface && !AcceptsEachClick) Input.ConsumeClick();

        void CallHandlers() => onClick?.Invoke(SceneObject, data);
    }
}

/// <summary>A lightweight listener for rows. It doesn't handle drags, so they reach the list.</summary>
public sealed class EventTriggerListenerWithoutDrag : PointerListener
{
    public override void OnPointerClick(PointerData data)
    {
        if (data.Dragging)
            TriggerEvent(onClick, data);
        else
            ClickAtEndOfFrame(data);
    }
}
