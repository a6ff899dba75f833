namespace Platform;

/// <summary>Reacts to the pointer anywhere in its node's rectangle. Overrides of its methods must call the base method.</summary>
public abstract class Control : Component, IPressHandler, IExitHandler, ISelectHandler
{
    static readonly Color PressedShade = new(.85f, .85f, .85f), LockedShade = new(.8f, .8f, .8f, .6f);

    /// <summary>If false, it ignores presses but still blocks them.</summary>
    public bool Interactable { get; set => Change(ref field, value); } = true;

    /// <summary>If false, touches pass through it, as for a progress bar.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>The graphic that shows the state: darker while pressed, pale while not interactable.</summary>
    public Graphic? Target { get; set => Change(ref field, value); }

    internal bool AcceptsInput => Interactable && Touchable && IsRunning;

    bool Pressed { get; set => Change(ref field, value); }

    public virtual void OnPointerDown(PointerData data)
    {
        if (!AcceptsInput) return;

        Pressed = true;
        UIInput.Select(SceneObject, data);
    }

    public virtual void OnPointerUp(PointerData data) => Pressed = false;

    public virtual void OnPointerExit(PointerData data) => Pressed = false;

    public virtual void OnSelect(PointerData? data) { }

    public virtual void OnDeselect(PointerData? data) => Pressed = false;

    internal override void OnRunningChanged() => Pressed = false;

    void Change<T>(ref T property, T value)
    {
        if (!Changes.Apply(ref property, value)) return;

        Pointing.IsStale = true;
        if (Target == null) return;

        Target.Shade = !Interactable ? LockedShade
            : Pressed ? PressedShade
            : Color.White;
    }
}

/// <summary>A control that is dragged, such as a slider or a text field.</summary>
public abstract class DragControl : Control, IDragHandler
{
    /// <summary>If it doesn't accept input, the drag goes to the list around it.</summary>
    public virtual bool AcceptsDrag => AcceptsInput;

    public virtual void OnBeginDrag(PointerData data) { }

    public virtual void OnDrag(PointerData data) { }

    public virtual void OnEndDrag(PointerData data) { }
}
