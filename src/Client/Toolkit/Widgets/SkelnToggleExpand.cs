namespace Skeln.UI;

/// <summary>Shows one set of nodes while a toggle is on and another while it is off. The template wires it to the toggle.</summary>
public class SkelnToggleExpand : Component
{
    public List<RectTransform> ControlChildsOn = [], ControlChildsOff = [];

    public virtual void RefreshControlChilds(bool isOn)
    {
        Switch(ControlChildsOn, isOn);
        Switch(ControlChildsOff, !isOn);
    }

    protected static void Switch(List<RectTransform> nodes, bool active)
    {
        foreach (var node in nodes) node.Alive?.SceneObject.Active = active;
    }
}

/// <summary>A section that expands and collapses when clicked.</summary>
public sealed class SkelnContainerItem : SkelnToggleExpand
{
    /// <summary>Only shown while the section is expanded, which it is initially if one of them is active.</summary>
    public List<RectTransform> ControlChilds = [];

    public bool Selected { get; set; }

    public void Click()
    {
        Selected = !Selected;
        RefreshControlChilds(Selected);
    }

    public void RemoveControlChild(SceneObject go)
    {
        ControlChilds.Remove(go.RectTransform);
        ControlChildsOn.Remove(go.RectTransform);
        ControlChildsOff.Remove(go.RectTransform);
    }

    public override void RefreshControlChilds(bool isOn)
    {
        Switch(ControlChilds, isOn);
        base.RefreshControlChilds(isOn);
    }

    protected override void OnCreate()
    {
        Selected = ControlChilds.Exists(node => node.SceneObject.Active);
        RefreshControlChilds(Selected);
        SceneObject.AddToListener(EventTriggerType.Click, (_, _) => Click());
    }
}
