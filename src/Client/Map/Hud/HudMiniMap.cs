namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/WorldMiniMap")] public HudMiniMap MiniMap;
}

/// <summary>The small map that shows while the camera is at its full height.</summary>
[Later("Map")]
public sealed class HudMiniMap(SceneObject root) : HudPart(root);
