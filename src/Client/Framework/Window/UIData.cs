namespace UI;

/// <summary>Base class of the data that a UIBase window is shown with.</summary>
public class UIData
{
    public virtual string name { get; set; } = "";

    /// <summary>An existing object to use as the window's root instead of loading a template.</summary>
    public virtual SceneObject? sceneObject { get; set; }

    /// <summary>Called each time the window is shown.</summary>
    public Action<UIBase>? onShown;
}
