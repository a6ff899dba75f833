namespace UI;

public sealed class UIAllianceShopTechData : PopupData
{
    public UnionShopTechType type = UnionShopTechType.Shop;
}

/// <summary>Where alliance coins are earned and spent: the technologies on one page, the shop on the other.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/New/UIAllianceShopAndSkill")]
public sealed class UIAllianceShopTech : HistoricPopupLayer
{
    /// <summary>How broad the page with the tree is, beside which a technology finds room.</summary>
    const float TreeWidth = 1680;

    /// <summary>How broad the page is with the goods of the day and of the week.</summary>
    const float ShopWidth = 2160;

    [PopupField("")] AllianceShopWidget shopWidget;
    [PopupField("")] AllianceTechWidget techWidget;
    [PopupField("Root/TopMask/Top/AllianceDiamond")] AllianceTopResourceWidget topResourceWidget;

    public override bool LFullScreen => true;

    /// <summary>Leads from the offer of more coins to where donations bring them.</summary>
    public static void OpenDonations()
    {
        PopupManager.I.ClosePopup<UIComplementPop>();

        // The window may be open on its other page.
        PopupManager.I.ClosePopup<UIAllianceShopTech>();
        AllianceDoors.OpenTech();
    }

    /// <summary>Shows the goods anew.</summary>
    public void FlushPanel() => shopWidget.FlushPanel();

    /// <summary>Turns to the page that is wanted: beside the chat, whose buttons lead to both, the other one may be open.</summary>
    protected internal override void OnRefill(object? data)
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
        Columns.Widen(sceneObject, isTree ? TreeWidth : ShopWidth);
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

    /// <summary>Opens what needs donations, where it has room beside the tree: what officers recommend, or else the first.</summary>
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

    [PopupEvent(TEventType.ScreenArranged)]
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
