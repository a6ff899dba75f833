namespace Platform;

public class Button : Control, IClickHandler
{
    /// <summary>Called immediately, while the release is being processed.</summary>
    public Action? Clicked { get; set; }

    public virtual void OnPointerClick(PointerData data)
    {
        if (AcceptsInput) Clicked?.Invoke();
    }
}
