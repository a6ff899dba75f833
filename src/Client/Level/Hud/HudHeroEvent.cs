namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/HeroEventBtnRoot")] public HudHeroEvent HeroEvent;
}

/// <summary>The offer of a hero on trial. It is there only in the city.</summary>
[Later("Board")]
public sealed class HudHeroEvent(SceneObject root) : HudPart(root);
