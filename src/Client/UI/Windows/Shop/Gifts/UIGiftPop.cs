namespace UI;

/// <summary>Template references of the gift centre.</summary>
public sealed class UIGift : Component
{
    public SceneObject BtnClose, BtnLeft, BtnRight, GoTop, GoContent;
    public ScrollArea SBarTab;
}

public sealed class UIGiftData : PopupData
{
    /// <summary>Page to show; None for the one at the last selected index.</summary>
    public ShopTabEnum tabModule;

    /// <summary>Whether to show only that page, without the tabs of the others.</summary>
    public bool isSingle;
}

/// <summary>The gift centre, with a tab for each page.</summary>
[Popup("Shop/UIGift")]
public sealed class UIGiftPop : HistoricPopupLayer
{
    /// <summary>Creates the pages. <see cref="GiftTabs.Kinds"/> explains how to add one.</summary>
    static readonly Dictionary<ShopTabEnum, Func<SceneObject, UIWidgetBase>> creators = new()
    {
        [ShopTabEnum.Commerce] = root => new UIGiftCommerceWidegt(root),
        [ShopTabEnum.Diamond] = root => new UIGiftDiamondWidget(root),
        [ShopTabEnum.DailyGift] = root => new UIGiftDailyWidget(root),
        [ShopTabEnum.MonthCard] = root => new MonthlyCardWidget(root),
        [ShopTabEnum.FlashSale] = root => new UIGiftFlashSaleWidegt(root),
        [ShopTabEnum.Limited] = root => new UIGiftLimitedWidegt(root),
        [ShopTabEnum.Recharge] = root => new UIGiftRechargeWidegt(root),
        [ShopTabEnum.GrowthFund] = root => new GrouthFundWidget(root),
        [ShopTabEnum.IceBreak] = root => new IcebreakingWidget(root),
        [ShopTabEnum.Castle] = root => new CastleGiftWidget(root.Child("View/Content/CitySkyGiftBag")),
        [ShopTabEnum.SceneGift] = root => new SceneGiftWidget(root),
        [ShopTabEnum.CommonGift] = root => new CommonGiftWidget(root),
        [ShopTabEnum.AdShop] = root => new AdShopWidget(root),
        [ShopTabEnum.Treasure] = root => new TreasureWidget(root.Child("View/Content/Treasure")),
    };

    /// <summary>Distance by which a page is moved up if there are no tabs above it.</summary>
    const float Lift = 62;

    readonly Dictionary<ShopTabEnum, UIWidgetBase> pages = [];
    readonly List<(ShopTabEnum Id, SkelnTab Tab, RedWidget Red)> tabs = [];

    [PopupField("")] UIGift parts;
    [PopupField("Root/Shop/TopResource")] TopResourceWidget resWidget;

    int tabIndex;

    /// <summary>When the tab strip last moved. Used to ignore the second click of a double click, which would hit another tab.</summary>
    ClickGuard stripMoved;

    ShopTabEnum onlyTab;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;

    IEnumerable<CR8GiftLableNew> Rows => GiftTabs.Rows.Where(row => onlyTab is ShopTabEnum.None || row.Id == (int)onlyTab);

    /// <summary>The current page.</summary>
    UIWidgetBase Page => pages[tabs[tabIndex].Id];

    /// <summary>Updates the window, and shows the requested page.</summary>
    public void SetData(UIGiftData data)
    {
        resWidget.SetData();
        onlyTab = data.isSingle && GiftTabs.Has(data.tabModule) ? data.tabModule : ShopTabEnum.None;
        parts.GoTop.Active = onlyTab == ShopTabEnum.None;
        parts.GoContent.Parent!.RectTransform.AnchoredPosition = new(0, parts.GoTop.Active ? 0 : Lift);
        BuildTabs();
        int requestedIndex = tabs.FindIndex(tab => tab.Id == data.tabModule);
        Select(requestedIndex < 0 ? Math.Min(tabIndex, tabs.Count - 1) : requestedIndex);
    }

    protected internal override void OnDataUpdated(object? data) => SetData((UIGiftData)data!);

    protected override void OnLoad()
    {
        parts.BtnLeft.OnEachClick(() => Select(tabIndex - 1));
        parts.BtnRight.OnEachClick(() => Select(tabIndex + 1));
        parts.SBarTab.Changed += _ => MarkArrows();
    }

    protected override void OnPreShown()
    {
        UpdateEnable = true;
        SetData((UIGiftData)InitData!);
    }

    protected override void OnUpdate(float deltaTime) => Page.OnUpdate(deltaTime);

    protected override void OnHidden()
    {
        resWidget.Clear();
        foreach (var page in pages.Values) page.Clear();
    }

    protected override void OnDestroyed()
    {
        foreach (var page in pages.Values) page.Destroy();
    }

    void BuildTabs()
    {
        tabs.Clear();
        var rows = Rows.ToList();
        UIHelper.FillList(parts.SBarTab.Content.SceneObject, rows.Count, (node, index) => AddTab(rows[index], node, index));
        ShowDots(ShopTabEnum.None);
    }

    void AddTab(CR8GiftLableNew row, SceneObject node, int index)
    {
        var id = (ShopTabEnum)row.Id;
        var labels = node.Get<UITabItem>();
        foreach (var name in labels.Name) name.Value = LocalizationMgr.Get(row.Name);
        foreach (var icon in labels.Icon) UIHelper.SetImage(icon, row.Icon);

        var tab = node.Get<SkelnTab>();
        tab.SetTabClickEvent(() => Select(stripMoved.AcceptsClicks ? index : tabIndex));
        tabs.Add((id, tab, new RedWidget(node.Child("Red"))));
        if (!pages.ContainsKey(id)) pages[id] = creators[id](parts.GoContent.Child($"{id}"));
    }

    void Select(int index)
    {
        if (index < 0 || index >= tabs.Count) return;

        tabIndex = index;
        foreach (var (place, tab) in tabs.Index()) tab.Tab.On = place == index;
        parts.BtnLeft.Active = index > 0;
        parts.BtnRight.Active = index < tabs.Count - 1;
        foreach (var id in pages.Keys) parts.GoContent.Child($"{id}").Active = id == tabs[index].Id;
        ScrollToTab();
        Page.SetData();
        GiftTabs.Kinds[tabs[index].Id].OnSeen?.Invoke();
    }

    /// <summary>Switches to a page. Does nothing if it has no tab.</summary>
    [PopupEvent(TEventType.ShopTabIndex)]
    void SwitchTo(ShopTabEnum tab) => Select(tabs.FindIndex(each => each.Id == tab));

    void ScrollToTab()
    {
        UIHelper.ScrollToTab(parts.SBarTab, tabIndex, tabs.Count);
        stripMoved = ClickGuard.Now;
        MarkArrows();
    }

    /// <param name="changed">The tab to update; None for all.</param>
    [PopupEvent(TEventType.ShopRed)]
    void ShowDots(ShopTabEnum changed)
    {
        foreach (var (id, _, red) in tabs)
        {
            if (changed == id || changed == ShopTabEnum.None)
                red.SetData(GiftTabs.Kinds[id].CountDots(), GiftTabs.Kinds[id].ShowsCount);
        }

        MarkArrows();
    }

    void MarkArrows() => UIHelper.MarkArrows(parts.SBarTab, parts.BtnLeft, parts.BtnRight, tabs.Select(tab => tab.Red.rootObj));

    /// <summary>Updates the tabs and the current page. If that page no longer has a tab, shows the chests.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnModuleRefresh(ShopModuleEnum module)
    {
        var shown = tabs[tabIndex].Id;
        bool hasSameTabs = Rows.Select(row => (ShopTabEnum)row.Id).SequenceEqual(tabs.Select(tab => tab.Id));
        if (!hasSameTabs)
            SetData(new UIGiftData { tabModule = GiftTabs.Has(shown) ? shown : ShopTabEnum.Treasure });
        else if (GiftTabs.Kinds[shown].Module == module)
            Page.SetData();

        ShowDots(ShopTabEnum.None);
    }

    /// <summary>Called when items have changed, since the player may have gained keys for the chests.</summary>
    [PopupEvent(TEventType.RefreshItemAck)]
    void OnItemsChanged() => OnModuleRefresh(ShopModuleEnum.TreasureBox);

    /// <summary>Refills the page, since the castle's level determines which events the player sees, and skins link to theirs.</summary>
    [PopupEvent(TEventType.UpdateAllTechList)]
    void OnCastleChanged() => Page.SetData();

    /// <summary>Refills the page, since a wide one shows more at once.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        ScrollToTab();
        Page.SetData();
    }
}
