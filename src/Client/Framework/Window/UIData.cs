namespace UI;

/// <summary>The base of what an older window is shown with.</summary>
public class UIData
{
    public virtual string name { get; set; } = "";

    /// <summary>An object that the window takes as its root instead of loading a template.</summary>
    public virtual SceneObject? sceneObject { get; set; }

    /// <summary>Called each time the window is shown.</summary>
    public Action<UIBase>? onShown;
}
