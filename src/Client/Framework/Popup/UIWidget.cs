namespace DeepUI;

/// <summary>Base class of components on a template's root that hold references to the window's controls.</summary>
public class UIWidget : Component
{
    public BasePopup? UI { get; set; }
}
