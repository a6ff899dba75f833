namespace UI;

/// <summary>Template references of the window.</summary>
public sealed class UIGiftPopup : Component
{
    public SceneObject BtnClose, BtnPageLeft, BtnPageRight, GoContent;
    public SkelnTabGroup TabGrp;
    public ScrollArea SBarPage;
}

public sealed class UIGiftPopupData : PopupData
{
    /// <summary>Row id of the package to show first.</summary>
    public int PopId;
}

/// <summary>A temporary pack with its own page.</summary>
public sealed class UIGiftPopupWidgetPop(SceneObject root) : UIGiftWidgetPop(root)
{
    GiftItemData? giftData;

    protected override GiftTypeEnum Type => giftData?.Type ?? GiftTypeEnum.None;
    protected override SceneObject List => rootObj;

    UIGiftPopupWidget Parts => rootObj.Get<UIGiftPopupWidget>();

    public void SetData(GiftItemData gift)
    {
        giftData = gift;
        FillItem(Parts.Item!, gift);
        updateTime();
    }

    protected override void updateTime()
    {
        if (giftData != null)
            Parts.TextCDTime.Alive?.Value = UIHelper.GetFormatTime(giftData.GetInvalidTime() - GameTime.Time);
    }
}

/// <summary>Current temporary offers, each on its own page.</summary>
[Popup("Shop/UIGiftBag")]
public sealed class UIGiftPopupPop : HistoricPopup
{
    [PopupField("")] UIGiftPopup widget;

    /// <summary>Pages by type and group of packs. Group 0 is used for all groups without their own page.</summary>
    readonly Dictionary<(GiftTypeEnum Type, int Group), UIGiftWidgetPop> pages = [];
    List<(CR8GiftPackage Package, GiftItemData Gift)> offers = [];
    int tabIndex;

    public override bool PopBackEnabled => true;

    UIGiftWidgetPop Page => PageFor(offers[tabIndex].Gift);

    protected override void OnLoad()
    {
        foreach (var node in widget.GoContent.Children)
        {
            var parts = node.Get<UIGiftPopupWidget>();
            pages[(parts.GiftType, parts.GiftGroup)] = parts.GiftType switch
            {
                GiftTypeEnum.Icebreaking => new IcebreakingWidget(node),
                GiftTypeEnum.MonthCard => new MonthlyCardWidget(node),
                GiftTypeEnum.Grow => new GrouthFundWidget(node),
                _ => new UIGiftPopupWidgetPop(node),
            };
        }

        widget.SBarPage.Horizontal = false;
        widget.BtnPageLeft.OnEachClick(() => SetTab(tabIndex - 1));
        widget.BtnPageRight.OnEachClick(() => SetTab(tabIndex + 1));
        widget.SBarPage.SceneObject.OnSwipe(step => SetTab(tabIndex + step));
    }

    protected override void OnPreShown()
    {
        tabIndex = 0;
        ShowOffers((InitData as UIGiftPopupData)?.PopId ?? 0);
        UpdateEnable = offers is not [];
    }

    protected override void OnUpdate(float deltaTime) => Page.OnUpdate(deltaTime);

    protected override void OnDestroyed()
    {
        foreach (var page in pages.Values) page.Destroy();
    }

    UIGiftWidgetPop PageFor(GiftItemData gift) =>
        pages.GetValueOrDefault((gift.Type, gift.Group))
        ?? pages.GetValueOrDefault((gift.Type, 0))
        ?? pages[(GiftTypeEnum.Common, 0)];

    /// <summary>Shows the given package or, if it isn't on offer, the one at the current index or the last.</summary>
    void ShowOffers(int package)
    {
        var found = PopGiftMgr.FindOffers();
        if (found is [])
        {
            Close();
            return;
        }

        offers = found;
        widget.TabGrp.SceneObject.Active = offers.Count > 1;
        UIHelper.FillList(widget.TabGrp.SceneObject, offers.Count, (node, index) =>
        {
            var tab = node.Get<SkelnTab>();
            tab.SetTabClickEvent(() => SetTab(index));
        });
        int place = offers.FindIndex(offer => offer.Package.Id == package);
        SetTab(place < 0 ? Math.Min(tabIndex, offers.Count - 1) : place);
    }

    bool SetTab(int index)
    {
        if (index < 0 || index >= offers.Count) return false;

        tabIndex = index;
        ShowPage();
        widget.BtnPageLeft.Active = index > 0;
        widget.BtnPageRight.Active = index < offers.Count - 1;
        foreach (var (place, tab) in widget.TabGrp.SceneObject.Children.Index())
            tab.Get<SkelnTab>().On = place == index;
        return true;
    }

    void ShowPage()
    {
        foreach (var page in pages.Values) page.SetRootVisible(page == Page);
        if (Page is UIGiftPopupWidgetPop single)
            single.SetData(offers[tabIndex].Gift);
        else
            Page.SetData();
    }

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnRefresh()
    {
        if (offers is not []) ShowOffers(offers[tabIndex].Package.Id);
    }
}
