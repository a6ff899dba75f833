namespace UI;

/// <summary>Shows how much gold, food, wood and crystal is missing, with a button that leads to where the player can get it.</summary>
[Popup("MainCity/1202UI_resource_supplement")]
public sealed class UIMainResourceSupplyPop : HistoricPopup
{
    [PopupField("Root/Slots")] SceneObject slots;
    [PopupField("Root/GoBtn")] SceneObject goButton;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    List<CValTypId_isi> Needs => (Data as UIMainResourcePopData)?.needList ?? [];

    protected override void OnLoad() => goButton.OnClick(OnGoClicked);

    protected override void OnShown() => ShowShortfalls();

    /// <summary>Closes the window when nothing is missing any more.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (PlayerAssetsMgr.I.Shortfalls(Needs).Any())
            ShowShortfalls();
        else
            Close();
    }

    void ShowShortfalls()
    {
        var lacking = PlayerAssetsMgr.I.Shortfalls(Needs).ToList();
        UIHelper.FillList(slots, lacking, (slot, need) =>
        {
            slot.Get<Image>("Icon").Picture = UIHelper.GetResourceIcon(UIMainResourceView.PageOf(need.Id));
            slot.Get<Text>("Num_di/num").Value = UIStringUtils.ExchangeValue(need.Missing);
        });
    }

    void OnGoClicked()
    {
        var request = new UIMainResourcePopData { pageIndex = 1, needList = Needs };
        PopupManager.I.ClearAllDialog();
        PopupManager.I.ShowPanel<UIMainResourceView>(request);
    }
}
