namespace UI;

/// <summary>The city's depots with their contents and rates, and a button to collect everything.</summary>
[Popup("MainCity/1202UI_resource_tips")]
public sealed class UIMainResource : HistoricPopup
{
    [PopupField("Root/BG/Cards")] SceneObject cardRoot;
    [PopupField("Root/BG/down_content/receiveBtn")] SceneObject collectButton;
    [PopupField("Root/UI_1202UI_resource_tips")] SceneObject unlockEffect;

    List<DepotCard> cards = [];

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        cards = [.. cardRoot.Children.Select((card, i) => new DepotCard(card, i + 1, unlockEffect))];
        collectButton.OnClick(Collect, unless: () =>
            cards.Exists(card => card.CanCollect) ? null : "ERRCODE_buildingresgatherfailed");
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<DepotInfoNtf>(this, _ => Refresh());
        Every(1, () => cards.ForEach(card => card.ShowAmount()));
        Refresh();
    }

    protected override void OnHidden() => cards.ForEach(card => card.StopUnlockAnimation());

    [PopupEvent(TEventType.UpdateTech)]
    public override void Refresh() =>
        cards.ForEach(card => card.SetElementData(LPlayer.I.DepotResList.Find(depot => depot.ID == card.Number)));

    /// <summary>Empties the depots. The main screen shows what was in them.</summary>
    void Collect()
    {
        MessageMgr.SendOnce(new DepotGetResReq());
        Hide();
    }
}
