namespace Platform;

public class Toggle : Control, IClickHandler
{
    public bool On { get; set; }
    /// <summary>Changed runs inside the assignment, on a real change only.</summary>
    public Action<bool>? Changed { get; set; }
    public ToggleGroup? ToggleGroup { get; set; }
    public virtual void OnPointerClick(PointerData data) { }
}

public class ToggleGroup : Component
{
    public bool AllowNone { get; set; }
    public void Register(Toggle toggle) { }
    public void Unregister(Toggle toggle) { }
    public void TurnOthersOff(Toggle toggle) { }
}
