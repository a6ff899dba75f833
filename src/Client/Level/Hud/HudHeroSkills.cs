namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MainBtns")] public HudHeroSkills HeroSkills;

    [Later("Board")] public void ResetSkillCD() { }
}

/// <summary>The skill buttons of the board's heroes. They are there only in the city.</summary>
[Later("Board")]
public sealed class HudHeroSkills(SceneObject root) : HudPart(root);
