namespace Platform;

/// <summary>Handlers are virtual; overriding ones call base.</summary>
public abstract class Control : Component, IPressHandler, IExitHandler, ISelectHandler
{
    /// <summary>Own flag, whatever groups say. Target: shows the state.</summary>
    public bool Interactable { get; set; }
    public Graphic? Target { get; set; }
    public virtual void OnPointerDown(PointerData data) { }
    public virtual void OnPointerUp(PointerData data) { }
    public virtual void OnPointerExit(PointerData data) { }
    public virtual void OnSelect(PointerData? data) { }
    public virtual void OnDeselect(PointerData? data) { }
}

public abstract class DragControl : Control, IDragHandler
{
    public virtual bool TakesDrag => true;
    public virtual void OnBeginDrag(PointerData data) { }
    public virtual void OnDrag(PointerData data) { }
    public virtual void OnEndDrag(PointerData data) { }
}
