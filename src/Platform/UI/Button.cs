namespace Platform;

/// <summary>Raised at once.</summary>
public class Button : Control, IClickHandler
{
    public Action? Clicked { get; set; }
    public virtual void OnPointerClick(PointerData data) { }
}
