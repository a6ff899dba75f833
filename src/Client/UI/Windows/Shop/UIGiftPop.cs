namespace UI;

/// <summary>The parts of the gift centre that its template names.</summary>
public sealed class UIGift : Component
{
    public SceneObject BtnClose = null!, BtnLeft = null!, BtnRight = null!, GoTop = null!, GoContent = null!;
    public ScrollArea SBarTab = null!;
}

public sealed class UIGiftData : PopupData
{
    /// <summary>None shows the page that was last open, at first the first one.</summary>
    public ShopTabEnum tabModule;
}

/// <summary>The gift centre: a tab and a page for each kind of pack.</summary>
[Popup("Shop/UIGift")]
public sealed class UIGiftPop : HistoricPopupLayer
{
    /// <summary>A kind of pack joins by a line here and a row of <see cref="CR8GiftLableNew"/>.</summary>
    static readonly Dictionary<ShopTabEnum, (ShopModuleEnum Module, Func<SceneObject, UIWidgetBase> Create)> Kinds = new()
    {
        [ShopTabEnum.Diamond] = (ShopModuleEnum.Diamond, root => new UIGiftDiamondWidget(root)),
        [ShopTabEnum.DailyGift] = (ShopModuleEnum.DailyGift, root => new UIGiftDailyWidget(root)),
    };

    readonly List<(ShopTabEnum Id, SkelnTab Tab, UIWidgetBase Page)> tabs = [];

    [PopupField("")] UIGift parts;
    [PopupField("Root/Shop/TopResource")] TopResourceWidget resWidget;

    int mTabIndex;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;

    /// <summary>The tabs in their order. The first row of the table is none.</summary>
    static IEnumerable<CR8GiftLableNew> Rows =>
        CH<CR8GiftLableNew>.RawList().Skip(1).Where(row => row.Internal != 0 && Kinds.ContainsKey((ShopTabEnum)row.Id));

    public static bool HasTab(ShopTabEnum tab) => Rows.Any(row => row.Id == (int)tab);

    /// <summary>Shows another page of the open window.</summary>
    public void SetData(UIGiftData data)
    {
        resWidget.SetData();
        int wanted = tabs.FindIndex(tab => tab.Id == data.tabModule);
        Select(wanted < 0 ? mTabIndex : wanted);
    }

    protected override void OnLoad()
    {
        var rows = Rows.ToList();
        UIHelper.FillList(parts.SBarTab.Content.SceneObject, rows.Count, func: (index, node, _) => AddTab(rows[index], node, index));
        parts.BtnLeft.OnClick(() => Select(mTabIndex - 1));
        parts.BtnRight.OnClick(() => Select(mTabIndex + 1));
    }

    protected override void OnPreShown()
    {
        UpdateEnable = true;
        SetData((UIGiftData)InitData!);
    }

    protected override void OnUpdate(float deltaTime) => tabs[mTabIndex].Page.OnUpdate(deltaTime);

    protected override void OnHidden()
    {
        resWidget.Clear();
        foreach (var tab in tabs) tab.Page.Clear();
    }

    protected override void OnDestroyed()
    {
        foreach (var tab in tabs) tab.Page.Destroy();
    }

    void AddTab(CR8GiftLableNew row, SceneObject node, int index)
    {
        var id = (ShopTabEnum)row.Id;
        var labels = node.Get<UITabItem>();
        foreach (var name in labels.Name) name.Value = LocalizationMgr.Get(row.Name);
        foreach (var icon in labels.Icon) UIHelper.SetImage(icon, row.Icon);

        var tab = node.Get<SkelnTab>();
        tab.RemoveAllTabClickEvent();
        tab.AddTabClickEvent((_, _) => Select(index));
        tabs.Add((id, tab, Kinds[id].Create(parts.GoContent.Child($"{id}"))));
    }

    void Select(int index)
    {
        if (index < 0 || index >= tabs.Count) return;

        mTabIndex = index;
        foreach (var (place, tab) in tabs.Index())
        {
            tab.Tab.On = place == index;
            tab.Page.SetRootVisible(place == index);
        }
        tabs[index].Page.SetData();
    }

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnModuleRefresh(ShopModuleEnum module)
    {
        if (Kinds[tabs[mTabIndex].Id].Module == module) tabs[mTabIndex].Page.SetData();
    }

    [PopupEvent(TEventType.AssetPopToMainUIWorld)]
    void OnLeftForMap() => Close();
}
