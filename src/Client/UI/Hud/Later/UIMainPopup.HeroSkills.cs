namespace UI;

// The skill buttons of the board's heroes, and the offer of a hero on trial.
public sealed partial class UIMainPopup
{
    [Later("Board")] bool HasHeroEvent => false;

    [Later("Board")] public void ResetSkillCD() { }
    [Later("Board")] void InitMainMenuHeroSkill() { }
    [Later("Board")] void InitMainMenuHeroEvent() { }
    [Later("Board")] void RegisterEventOnUIMainMenuHeroSkill() { }
    [Later("Board")] void RegisterEventOnUIMainMenuHeroEvent() { }
    [Later("Board")] void CheckHeroSkillBtnState() { }
    [Later("Board")] void SetHeroSkillBtnState(bool state) { }
    [Later("Board")] void SetHeroEventBtnState(bool state) { }
    [Later("Board")] void SetAllianceHelpSpeedupRootState(bool state) { }
    [Later("Board")] void ClearHeroEvent() { }
}
