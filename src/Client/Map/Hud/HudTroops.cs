namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MarList")] public HudTroops Troops;

    [Later("Map")] public void InitMainMap() { }
}

/// <summary>The list of marching line-ups, and sending one.</summary>
[Later("Map")]
public sealed class HudTroops(SceneObject root) : HudPart(root);
