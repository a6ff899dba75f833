namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceHelp AllianceHelp;
}

/// <summary>Buttons for the alliance's rallies, and for helping members who have asked for it.</summary>
public sealed class HudAllianceHelp(SceneObject root) : HudPart(root)
{
    [PopupField("MassBtn")] public SceneObject Rallies;
    [PopupField("AllianceHelpBtn")] SceneObject allianceHelpBtn;
    [PopupField("AllianceHelpBtn/red/Text")] Text allianceHelpRedPointNum;

    UIRallyTroopTips? rallyTroopTips;

    public void CheckUnionHelpState()
    {
        int requests = LAllianceHelp.IsOpen ? LAllianceHelp.I.HelpListCount : 0;
        Hud.RefreshBtns();
        ShowHelpButton(requests > 0 && Tab is (TRAIN or WORLD));
        ShowCount(allianceHelpRedPointNum, requests);
    }

    public override void Refresh() => CheckUnionHelpState();

    public override void OnTabSelected() => CheckUnionHelpState();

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

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess()
    {
        CheckUnionHelpState();
        rallyTroopTips?.Refresh();
    }

    [PopupEvent(TEventType.AllianceJoining)]
    [PopupEvent(TEventType.UnionHelpListAck)]
    [PopupEvent(TEventType.UnionHelpNtf)]
    [PopupEvent(TEventType.UnionHelpDelNtf)]
    [PopupEvent(TEventType.UnionHelpAck)]
    [PopupEvent(TEventType.UnionHelpStateChange)]
    void OnUnionHelpStateChange() => CheckUnionHelpState();

    /// <summary>
    /// Shows or hides the button. It shares a bar with the rallies, which is hidden when empty so that it takes up no room.
    /// </summary>
    void ShowHelpButton(bool shown)
    {
        allianceHelpBtn.Active = shown;
        rootObj.Active = shown || rallyTroopTips is { Visable: true };
    }
}
