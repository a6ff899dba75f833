namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/ShowFilter")] public HudFilter Filter;
}

/// <summary>Chooses what the map shows.</summary>
[Later("Map")]
public sealed class HudFilter(SceneObject root) : HudPart(root);
