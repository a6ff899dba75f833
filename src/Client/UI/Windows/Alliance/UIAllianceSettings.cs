namespace UI;

public enum UIAllianceSettingStatus { Create, Modify }

public sealed class UIAllianceSettingArgs : PopupData
{
    public UIAllianceSettingStatus status;
}

/// <summary>Founds an alliance, or shows the details of the player's own, which members with the right can edit.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[Popup("Alliance/Ui5015AllianceAnnouncement_q5")]
public sealed class UIAllianceSettings : AllianceEntrance
{
    const string Board = "CentreOther/Animation";
    const string Panel = Board + "/UpgradePanel/";
    const string Buttons = Panel + "Btns/";

    [PopupField(Board)] internal AllianceFormLines Lines;
    [PopupField(Buttons + "Btn1/BtnGoldM2")] AllianceFounding founding;
    [PopupField(Buttons + "Btn1/BtnConfirm")] AllianceSaveButton changes;

    [PopupField(Board + "/Title/TitleText")] Text title;
    [PopupField(Buttons + "MessageBoardBtn")] SceneObject boardButton;
    [PopupField(Buttons + "MessageBoardBtn/redpoint")] SceneObject boardMark;
    [PopupField(Panel + "AllianceListBtn")] SceneObject listButton;
    [PopupField(Panel + "ExitBtn")] SceneObject exitButton;

    public override bool PopBackEnabled => true;

    internal bool IsCreating => Data is not UIAllianceSettingArgs { status: UIAllianceSettingStatus.Modify };

    protected override void OnLoad()
    {
        boardButton.OnClick(() =>
            PopupManager.I.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = LPlayer.I.UnionID }));
        listButton.OnClick(() => PopupManager.I.ShowPanel<UIAllianceList_q5>());
        exitButton.OnClick(AllianceExit.Confirm);
    }

    protected override void OnShown()
    {
        base.OnShown();
        title.Value = LocalizationMgr.Get(IsCreating ? "UNION_title_create_union" : "UNION_setting_setting_cap");
        founding.rootObj.Active = IsCreating;
        foreach (var node in new[] { changes.rootObj, boardButton, listButton, exitButton })
            node.Active = !IsCreating;
        ShowBoardMark();
    }

    [PopupEvent(TEventType.GetUnionMessageAck)]
    [PopupEvent(TEventType.UnionBoardRead)]
    void ShowBoardMark() => boardMark.Active = !IsCreating && AllianceGameData.I.AlliancMsgBoardData.HaveSelfUnionNewMsg;
}
