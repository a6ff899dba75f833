namespace UI;

public sealed class UIOfficiaListData : PopupData
{
    /// <summary>Null for the player's own alliance.</summary>
    public AllianceInfo? allianceInfo;
}

/// <summary>An alliance's positions with their holders and bonuses. The leader chooses a position here to appoint someone to it.</summary>
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePosition")]
public sealed class UIOfficiaListPop : HistoricPopup
{
    [PopupField("Root/List/Content")] SceneObject rows;
    [PopupField("Root/BtnOk")] SceneObject okButton;

    public override bool PopBackEnabled => true;

    AllianceInfo? Other => (Data as UIOfficiaListData)?.allianceInfo;

    bool IsMaster => Other == null && LAllianceMgr.I.IsUnionLeader();

    protected override void OnLoad() => okButton.OnClick(() =>
    {
        bool isMaster = IsMaster;
        Close();
        if (isMaster) PopupManager.I.ShowPanel<UIOfficiaSelectPop>();
    });

    protected override void OnShown()
    {
        var shown = Other ?? LAllianceMain.I.Own;
        var positions = CH<CUnionPosition>.RawList();
        UIHelper.SetButtonText(okButton, LocalizationMgr.Get(IsMaster ? "MENU_confirm_cap" : "MENU_ok_cap"));
        UIHelper.FillList(rows, positions, (row, position) =>
        {
            row.Get<UIOfficialItem>("").Show(position, shown.Officials.GetValueOrDefault(position.Id)?.identity);

            var toggle = row.Get<Toggle>("Toggle");
            toggle.SceneObject.Active = IsMaster;
            toggle.Changed = isOn =>
            {
                if (isOn) LAllianceMgr.I.mOfficialRank = position.Id;
            };
        });

        // This must come last: the first row is the template for the others, and copying its tick would clear it.
        int chosen = positions.ToList().FindIndex(position => position.Id == LAllianceMgr.I.mOfficialRank);
        if (chosen >= 0) rows.Children[chosen].Get<Toggle>("Toggle").On = true;
    }
}
