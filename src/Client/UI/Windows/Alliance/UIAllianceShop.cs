namespace UI;

/// <summary>The alliance's shop in a window of its own.</summary>
[Popup("AllianceShop/UIAllianceShop")]
public sealed class UIAllianceShop : HistoricPopupLayer
{
    const string Mask = "Root/TopMask/";

    [PopupField("Root/ScrollView")] SkelnLoopListView list;
    [PopupField(Mask + "Time/BG/Text")] Text countdown;
    [PopupField(Mask + "Tab/tabs")] SkelnTabGroup tabs;
    [PopupField(Mask + "Top/AllianceDiamond")] AllianceTopResourceWidget topResourceWidget;

    AllianceShelves shelves = null!;

    public override bool LFullScreen => true;

    /// <summary>Refreshes the goods. Also closes the purchase window, whose item may have changed.</summary>
    public void FlushPanel()
    {
        PopupManager.I.ClosePopup<UIBuyItemPop>();
        shelves.Refresh();
    }

    protected internal override void OnDataUpdated(object? data) => FlushPanel();

    protected override void OnLoad()
    {
        shelves = new(list, countdown);
        foreach (var (index, tab) in tabs.SceneObject.Children.Index())
            tab.Get<SkelnTab>().AddTabClickEvent(() => shelves.Show((UnionShopType)(index + 1)));
    }

    protected override void OnShown()
    {
        topResourceWidget.SetData();
        tabs.TurnTabOn(tabs.SceneObject.Children[0].Get<SkelnTab>());
        shelves.Show(UnionShopType.Day);
        Every(1, shelves.OnSecond);
    }

    protected override void OnHidden() => topResourceWidget.Clear();

    [PopupEvent(TEventType.NewShopBuyAck)]
    void OnRefreshAllianceShop(ShopType shop)
    {
        if (shop == ShopType.SHOP_UNION) FlushPanel();
    }
}
