namespace UI;

/// <summary>Template references of the shop window.</summary>
public sealed class UIShop : Component
{
    public SceneObject BtnClose, BtnLeft, BtnRight, GoContent;
    public ScrollArea SBarTab;
}

public sealed class UIShopData : PopupData
{
    public ShopTabEnum tabModule;

    /// <summary>Whether to scroll to the end of the page.</summary>
    public bool isScrollEnd;

    /// <summary>The item to select on the page.</summary>
    public CItem? item;
}

/// <summary>The item store and the bag, each on a tab or, in a wide window, one above the other.</summary>
[Popup("Shop/UIShop")]
public sealed class UIShopPop : HistoricPopupLayer
{
    readonly Dictionary<ShopTabEnum, (SkelnTab Tab, RedWidget Red, ShopBagWidegt Page)> tabDic = [];

    [PopupField("")] UIShop parts;
    [PopupField("Root/Hall/Title")] Text title;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    ShopTabEnum currentTab;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;

    /// <summary>Counters for the player's gold and diamonds.</summary>
    public TopResourceWidget Purse => resWidget;

    /// <summary>Updates the window, and shows the requested page.</summary>
    public void SetData(UIShopData data)
    {
        ItemStoreMgr.I.RequestOffers();
        resWidget.SetData();
        foreach (var tab in tabDic.Keys) ShowRed(tab);
        Select(data.tabModule, data.item, data.isScrollEnd);
    }

    protected internal override void OnDataUpdated(object? data) => SetData((UIShopData)data!);

    protected override void OnLoad()
    {
        var rows = CH<CR8GiftLabel>.RawList().OrderBy(row => row.Order).ToList();
        UIHelper.FillList(parts.SBarTab.Content.SceneObject, rows, (node, entry) => AddTab((ShopTabEnum)entry.Id, entry.Name, node));
        parts.BtnLeft.OnEachClick(() => Step(-1));
        parts.BtnRight.OnEachClick(() => Step(1));
    }

    protected override void OnPreShown() => SetData((UIShopData)InitData!);

    protected override void OnHidden() => resWidget.Clear();

    void AddTab(ShopTabEnum id, string nameKey, SceneObject node)
    {
        string name = LocalizationMgr.Get(nameKey);
        var tab = node.Get<SkelnTab>();
        tab.UpdateTabText(name, name);
        tab.SetTabClickEvent(() => Select(id));

        var pageRoot = parts.GoContent.Child($"{id}");
        ShopBagWidegt page = id == ShopTabEnum.Bag ? new BagPage(pageRoot) : new ItemStorePage(pageRoot);
        pageRoot.Get<Text>("Name").Value = name;
        page.Selected = () => BringToFront(id);

        tabDic[id] = (tab, new RedWidget(node.Child("Red")), page);
    }

    /// <summary>Switches to an adjacent tab. There always is one, since the arrow is hidden at the end of the strip.</summary>
    void Step(int by) => Select(tabDic.Keys.ElementAt(TabIndexOf(currentTab) + by));

    int TabIndexOf(ShopTabEnum id) => tabDic.Keys.ToList().IndexOf(id);

    void Select(ShopTabEnum id, CItem? item = null, bool atEnd = false)
    {
        BringToFront(id);
        tabDic[id].Page.Open(item, atEnd);
        if (Columns.IsBroad(sceneObject)) ShowOthersBeside(id);
    }

    void ShowOthersBeside(ShopTabEnum id)
    {
        foreach (var other in tabDic.Keys.Where(tab => tab != id))
        {
            tabDic[other].Page.SetData();

            // Nothing can be selected on an empty page, so bring the other one to the front.
            if (!tabDic[id].Page.IsEmpty) continue;

            BringToFront(other);
            tabDic[other].Page.Open();
        }
    }

    /// <summary>Switches to a tab. Does nothing for a page of the gift centre.</summary>
    [PopupEvent(TEventType.ShopTabIndex)]
    void SwitchTo(ShopTabEnum tab)
    {
        if (tabDic.ContainsKey(tab)) Select(tab);
    }

    void BringToFront(ShopTabEnum id)
    {
        currentTab = id;
        title.Value = LocalizationMgr.Get(CH<CR8GiftLabel>.I((int)id)?.Name ?? "");
        parts.BtnLeft.Active = TabIndexOf(id) > 0;
        parts.BtnRight.Active = TabIndexOf(id) < tabDic.Count - 1;
        foreach (var (other, (tab, _, page)) in tabDic)
        {
            tab.On = other == id;
            page.SetRootVisible(other == id || Columns.IsBroad(sceneObject));
            page.SetInFront(other == id);
        }
    }

    [PopupEvent(TEventType.ShopRed)]
    void ShowRed(ShopTabEnum id)
    {
        if (id != ShopTabEnum.Bag || !tabDic.TryGetValue(id, out var bag)) return;

        ShopBagMgr.I.CheckRedNotify(out int count);
        bag.Red.SetData(count, showCount: false);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        BringToFront(currentTab);
        FillPages();
    }

    /// <summary>Refreshes the pages when the player returns. While hidden, they miss changes such as tickets spent in the tavern.</summary>
    protected override void OnBackComplete() => FillPages();

    void FillPages()
    {
        foreach (var (_, _, page) in tabDic.Values)
            if (page.rootObj.Active) page.SetData();
    }

    /// <summary>Refreshes the bag when the window in which a chest was opened closes.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnModuleRefresh(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.Bag && currentTab == ShopTabEnum.Bag)
            tabDic[currentTab].Page.SetData();
    }

    protected override void OnDestroyed()
    {
        foreach (var (_, red, page) in tabDic.Values)
        {
            red.Destroy();
            page.Destroy();
        }
    }
}
