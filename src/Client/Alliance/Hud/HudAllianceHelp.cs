namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceHelp AllianceHelp;

    public bool isNeedShowUnionMoveCityTips { get; internal set; }

    /// <inheritdoc cref="HudAllianceHelp.SetShowUnionMoveCityTipsState"/>
    public void SetShowUnionMoveCityTipsState(bool state) => AllianceHelp.SetShowUnionMoveCityTipsState(state);

    public void CheckShowUnionMoveCityTips() => AllianceHelp.CheckShowUnionMoveCityTips();
}

/// <summary>The buttons for the alliance's rallies and for those who ask for help, and the proposal to move to the others.</summary>
public sealed class HudAllianceHelp(SceneObject root) : HudPart(root)
{
    const int AllianceHelpSwitch = 17;

    [PopupField("MassBtn")] public SceneObject Rallies;
    [PopupField("AllianceHelpBtn")] SceneObject allianceHelpBtn;
    [PopupField("AllianceHelpBtn/red/Text")] Text allianceHelpRedPointNum;

    UIRallyTroopTips? rallyTroopTips;

    static string MoveCityTipKey => $"UnionMoveCity_{LPlayer.I.PlayerID}_{LPlayer.I.UnionID}";

    public void CheckUnionHelpState()
    {
        bool isOn = LSwitchMgr.I.IsFunctionOpen(AllianceHelpSwitch) && LPlayer.I.IsPlayerInUnion();
        int requests = isOn ? LAllianceHelp.I.HelpListCount : 0;
        Hud.RefreshBtns();
        ShowHelpButton(requests > 0 && Tab is (TRAIN or WORLD));
        ShowCount(allianceHelpRedPointNum, requests);
    }

    /// <summary>Whether the player is still to be asked to move to the alliance. It is kept on this device.</summary>
    public void SetShowUnionMoveCityTipsState(bool state)
    {
        Hud.isNeedShowUnionMoveCityTips = state;
        GamePlayerPrefs.Set(MoveCityTipKey, state ? 1 : 0);
        CheckShowUnionMoveCityTips();
    }

    [PopupEvent(TEventType.CityTeleportStep)]
    public void CheckShowUnionMoveCityTips()
    {
        bool isWanted = Hud.isNeedShowUnionMoveCityTips && LPlayer.I.IsPlayerInUnion()
            && WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD;

        // The tip would lie over the strip of line-ups or the areas of the alliances, or under the window that moves the city.
        bool hasNoPlace = Hud.LineUp.IsChoosing || Hud.Map.IsOverParchment || CityTeleportManager.I.IsProcessing;
        if (!isWanted || hasNoPlace)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (!LAllianceMgr.I.IsUnionLeader() && Tab != ALLIANCE && !WndMgr.IsUIShow<UIUnionMoveCityTips>())
            WndMgr.Show<UIUnionMoveCityTips>();
    }

    public override void Refresh() => SetShowUnionMoveCityTipsState(GamePlayerPrefs.GetInt(MoveCityTipKey) == 1);

    public override void OnTab()
    {
        if (Tab == WORLD) CheckShowUnionMoveCityTips();
        CheckUnionHelpState();
    }

    protected override void OnLoad()
    {
        allianceHelpBtn.OnClick(() =>
        {
            LAllianceHelp.I.ReqHelpAll();
            ShowHelpButton(false);
        });
    }

    protected override void OnShown()
    {
        rallyTroopTips = new UIRallyTroopTips { isMainBtn = true };
        rallyTroopTips.Init(Rallies, Hud.Name, hide: true);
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
        CheckUnionHelpState();
        rallyTroopTips?.Refresh();
    }

    [PopupEvent(TEventType.UnionHelpListAck)]
    [PopupEvent(TEventType.UnionHelpNtf)]
    [PopupEvent(TEventType.UnionHelpDelNtf)]
    [PopupEvent(TEventType.UnionHelpAck)]
    [PopupEvent(TEventType.UnionHelpStateChange)]
    void OnUnionHelpStateChange() => CheckUnionHelpState();

    /// <summary>The button shares its bar with the rallies, and an empty bar takes no room.</summary>
    void ShowHelpButton(bool shown)
    {
        allianceHelpBtn.Active = shown;
        rootObj.Active = shown || rallyTroopTips is { Visable: true };
    }
}
