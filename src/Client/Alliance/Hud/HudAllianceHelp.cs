using Q5;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceHelp AllianceHelp;

    public bool isNeedShowUnionMoveCityTips { get; internal set; }

    public bool canUnionInviteTimer { get; internal set; }

    /// <inheritdoc cref="HudAllianceHelp.SetShowUnionMoveCityTipsState"/>
    public void SetShowUnionMoveCityTipsState(bool state) => AllianceHelp.SetShowUnionMoveCityTipsState(state);

    public void SetCanUnionInviteTimerState(bool state) => AllianceHelp.SetCanUnionInviteTimerState(state);

    public void CheckShowUnionMoveCityTips() => AllianceHelp.CheckShowUnionMoveCityTips();
}

/// <summary>Helping the alliance's members, their rallies, the invitation to move to them, and invitations for a player who has none.</summary>
public sealed class HudAllianceHelp(SceneObject root) : HudPart(root)
{
    const int AllianceHelpSwitch = 17;

    [PopupField("AllianceHelpBtn/red/Text")] Text allianceHelpRedPointNum;

    UIRallyTroopTips? rallyTroopTips;

    static string MoveCityTipKey => $"UnionMoveCity_{LPlayer.I.PlayerID}_{LPlayer.I.UnionID}";

    public void CheckUnionHelpState()
    {
        bool isOn = LSwitchMgr.I.IsFunctionOpen(AllianceHelpSwitch);
        int requests = isOn ? LAllianceHelp.I.HelpListCount : 0;
        SetAllianceHelpSpeedupRootState(isOn && LPlayer.I.IsPlayerInUnion());
        SetAllianceHelpBtnState(requests > 0);
        ShowCount(allianceHelpRedPointNum, requests);
    }

    /// <summary>Whether the player is still to be asked to move to the alliance. It is kept on this device.</summary>
    public void SetShowUnionMoveCityTipsState(bool state)
    {
        Hud.isNeedShowUnionMoveCityTips = state;
        GamePlayerPrefs.Set(MoveCityTipKey, state ? 1 : 0);
        CheckShowUnionMoveCityTips();
    }

    public void SetCanUnionInviteTimerState(bool state)
    {
        Hud.canUnionInviteTimer = state;
        ResetUnionInviteTimer();
    }

    public void CheckShowUnionMoveCityTips()
    {
        if (!Hud.isNeedShowUnionMoveCityTips || !LPlayer.I.IsPlayerInUnion() || WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.WORLD)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (LAllianceMgr.I.GetUnionLeaderId() != LPlayer.I.PlayerID && Tab != ALLIANCE)
            WndMgr.Show<UIUnionMoveCityTips>();
    }

    public override void Refresh() => SetShowUnionMoveCityTipsState(GamePlayerPrefs.GetInt(MoveCityTipKey) == 1);

    public override void OnTab()
    {
        if (Tab == WORLD) CheckShowUnionMoveCityTips();
        CheckUnionHelpState();
    }

    protected override void OnShown()
    {
        rallyTroopTips = new UIRallyTroopTips { isMainBtn = true };
        rallyTroopTips.Init(rootObj.Child("MassBtn"), Hud.Name, hide: true);
    }

    protected override void OnHidden()
    {
        rallyTroopTips?.Dispose();
        rallyTroopTips = null;
    }

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining()
    {
        SetShowUnionMoveCityTipsState(true);
        CheckUnionHelpState();
    }

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess()
    {
        SetShowUnionMoveCityTipsState(false);
        SetCanUnionInviteTimerState(true);
        CheckUnionHelpState();
        rallyTroopTips?.Refresh();
    }

    [Later("Alliance")] void SetAllianceHelpBtnState(bool state) { }
    [Later("Alliance")] void SetAllianceHelpSpeedupRootState(bool state) { }
    [Later("Alliance")] void ResetUnionInviteTimer() { }
}
