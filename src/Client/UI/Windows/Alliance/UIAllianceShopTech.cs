namespace UI;

public sealed class UIAllianceShopTechData : PopupData
{
    public UnionShopTechType type = UnionShopTechType.Shop;
}

/// <summary>The technology tree, where alliance coins are earned, and the shop, where they are spent.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/New/UIAllianceShopAndSkill")]
public sealed class UIAllianceShopTech : HistoricPopupLayer
{
    /// <summary>Width of the page with the tree.</summary>
    const float TreeWidth = 1680;

    /// <summary>Width of the shop's page, with the daily and weekly goods side by side.</summary>
    const float ShopWidth = 2160;

    [PopupField("")] AllianceShopWidget shopWidget;
    [PopupField("")] AllianceTechWidget techWidget;
    [PopupField("Root/TopMask/Top/AllianceDiamond")] AllianceTopResourceWidget topResourceWidget;

    public override bool LFullScreen => true;

    /// <summary>Opens the technologies, where donations earn more coins.</summary>
    public static void OpenDonations()
    {
        PopupManager.I.ClosePopup<UIComplementPop>();

        // The window may already be open with the shop.
        PopupManager.I.ClosePopup<UIAllianceShopTech>();
        AllianceNavigation.OpenTech();
    }

    /// <inheritdoc cref="UIAllianceShop.FlushPanel"/>
    public void FlushPanel() => shopWidget.FlushPanel();

    /// <summary>
    /// Called when the shop's goods have arrived while the window is open. Refreshes the shop, or switches to it from the tree.
    /// </summary>
    protected internal override void OnDataUpdated(object? data)
    {
        if (shopWidget.IsShown)
        {
            FlushPanel();
            return;
        }

        PopupManager.I.ClosePopup<UIAllianceTechDonate>();
        ShowPage();
    }

    protected override void OnPreShown()
    {
        topResourceWidget.SetData();
        ShowPage();
        Every(1, shopWidget.OnSecond);
    }

    protected override void OnHidden() => topResourceWidget.Clear();

    void ShowPage()
    {
        bool isTree = Data is UIAllianceShopTechData { type: UnionShopTechType.Tech };
        Columns.OverrideWidth(sceneObject, isTree ? TreeWidth : ShopWidth);
        if (isTree)
        {
            shopWidget.Hide();
            techWidget.OnShow();
            RoutineMgr.DelayFrameCall(1, OpenTech);
        }
        else
        {
            techWidget.Hide();
            shopWidget.OnShow();
        }

        ArrangeColumns();
    }

    /// <summary>
    /// If there is room beside the tree, opens an unfinished technology, preferably one that needs donations and is recommended.
    /// </summary>
    void OpenTech()
    {
        const float donationWidth = 1080;
        bool hasRoom = Screen.IsWide && TreeWidth + donationWidth <= Screen.Units.X && !WndMgr.IsUIShow<UIChat>();
        bool isTreeInSight = IsShow && techWidget.IsShown;
        if (!hasRoom || !isTreeInSight || PopupManager.I.IsOnTop<UIAllianceTechDonate>()) return;

        var next = AllianceTechGameData.I.techLineData.SelectMany(line => line)
            .Where(tech => tech.isActive && tech.curLevel < tech.techCfg.MaxLv)
            .MaxBy(tech => (tech.GetExpPercent() < 1, tech.recommend));
        if (next != null) PopupManager.I.ShowPanel<UIAllianceTechDonate>(new TechDonateData { data = next });
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ArrangeColumns() => shopWidget.ArrangeColumns();

    [PopupEvent(TEventType.UnionTechNtf)]
    void OnRefreshTech()
    {
        techWidget.OnRefreshTech();
        shopWidget.OnRefreshTech();
    }

    [PopupEvent(TEventType.NewShopBuyAck)]
    void OnRefreshAllianceShop(ShopType shop)
    {
        if (shop == ShopType.SHOP_UNION) FlushPanel();
    }
}
