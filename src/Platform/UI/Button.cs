namespace Platform;

public class Button : Control, IClickHandler
{
    /// <summary>Raised at once, inside the release.</summary>
    public Action? Clicked { get; set; }

    public virtual void OnPointerClick(PointerData data)
    {
        if (TakesInput) Clicked?.Invoke();
    }
}
