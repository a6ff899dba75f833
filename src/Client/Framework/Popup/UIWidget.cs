namespace DeepUI;

/// <summary>The base of a component on a template's root that holds references to the window's controls.</summary>
public class UIWidget : Component
{
    public BasePopup? UI { get; set; }
}
