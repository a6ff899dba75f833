namespace UI;

// Helping the alliance's members, and invitations for a player who has none.
public sealed partial class UIMainPopup
{
    [Later("Alliance")] void InitUnionHelp() { }
    [Later("Alliance")] void RegisterEventOnUnionHelp() { }
    [Later("Alliance")] void UnionHelpSpeedUpTime() { }
    [Later("Alliance")] void SetAllianceHelpBtnState(bool state) { }
    [Later("Alliance")] void ResetUnionInviteTimer() { }
}
