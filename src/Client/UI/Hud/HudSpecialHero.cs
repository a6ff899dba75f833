namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/HangBattle")] public HudSpecialHero SpecialHero;
}

/// <summary>The hero who counts down to joining the player.</summary>
[Later("Heroes")]
public sealed class HudSpecialHero(SceneObject root) : HudPart(root);
