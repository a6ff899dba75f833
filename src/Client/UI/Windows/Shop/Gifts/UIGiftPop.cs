using Game.Data;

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

/// <summary>A kind of page of the gift centre.</summary>
sealed record GiftTab(ShopModuleEnum Module, Func<SceneObject, UIWidgetBase> Create)
{
    /// <summary>A page without anything on it has no tab.</summary>
    public Func<bool> IsOffered { get; init; } = () => true;

    /// <summary>How much there is to claim or to look at.</summary>
    public Func<int> CountDots { get; init; } = () => 0;

    /// <summary>The dot says how much.</summary>
    public bool IsCounted { get; init; }

    /// <summary>The player has looked.</summary>
    public Action? OnSeen { get; init; }
}

/// <summary>The gift centre: a tab and a page for each kind of pack.</summary>
[Popup("Shop/UIGift")]
public sealed class UIGiftPop : HistoricPopupLayer
{
    /// <summary>A kind of pack joins by a line here and a row of <see cref="CR8GiftLableNew"/>.</summary>
    static readonly Dictionary<ShopTabEnum, GiftTab> kinds = new()
    {
        [ShopTabEnum.Commerce] = new(ShopModuleEnum.Commerce, root => new UIGiftCommerceWidegt(root))
        {
            CountDots = () => CH<CR8Supply>.RawList().Count(row => MonthCardMgr.I.CanClaim(MonthCardMgr.KindOfSupplies(row.Id))),
        },
        [ShopTabEnum.Diamond] = new(ShopModuleEnum.Diamond, root => new UIGiftDiamondWidget(root)),
        [ShopTabEnum.DailyGift] = new(ShopModuleEnum.DailyGift, root => new UIGiftDailyWidget(root)),
        [ShopTabEnum.MonthCard] = new(ShopModuleEnum.MonthCard, root => new MonthlyCardWidget(root))
        {
            IsOffered = () => Has(GiftTypeEnum.MonthCard),
            CountDots = () => (MonthCardMgr.I.CanClaim(MonthCardEnum.Common) ? 1 : 0) + (MonthCardMgr.I.CanClaim(MonthCardEnum.Forever) ? 1 : 0),
        },
        [ShopTabEnum.FlashSale] = new(ShopModuleEnum.FlashSale, root => new UIGiftFlashSaleWidegt(root)) { IsOffered = () => UIGiftFlashSaleWidegt.IsOpen },
        [ShopTabEnum.Limited] = new(ShopModuleEnum.Limited, root => new UIGiftLimitedWidegt(root)) { IsOffered = () => Has(GiftTypeEnum.Common) },
        [ShopTabEnum.Recharge] = new(ShopModuleEnum.Recharge, root => new UIGiftRechargeWidegt(root)) { IsOffered = () => Has(GiftTypeEnum.Diamond) },
        [ShopTabEnum.GrowthFund] = new(ShopModuleEnum.GrowthFund, root => new GrouthFundWidget(root))
        {
            IsOffered = () => GrouthFundMgr.I.IsInvalidFund(),
            CountDots = () => GrouthFundMgr.I.CheckRedNotify(out int count) ? count : 0,
            IsCounted = true,
        },
        [ShopTabEnum.IceBreak] = new(ShopModuleEnum.Icebreaking, root => new IcebreakingWidget(root))
        {
            IsOffered = () => IcebreakingMgr.I.CheckHasIceGift() || HeroGiftMgr.I.CheckHeroGift(),
            CountDots = () => (IcebreakingMgr.I.CheckRedNotify(out int first) ? first : 0) + (HeroGiftMgr.I.CheckRedNotify(out int heroes) ? heroes : 0),
            OnSeen = () =>
            {
                IcebreakingMgr.I.SyncRedInfo(isAdd: false);
                HeroGiftMgr.I.SyncRedInfo(isAdd: false);
            },
        },
        [ShopTabEnum.Castle] = new(ShopModuleEnum.Castle, root => new CastleGiftWidget(root.Child("View/Content/CitySkyGiftBag")))
        {
            IsOffered = () => !ShopSceneMgr.I.IsBuyAllSceneGift(),
            CountDots = () => CastleGiftMgr.I.CheckRedNotify(out int count) ? count : 0,
            OnSeen = () => CastleGiftMgr.I.SyncRedInfo(isAdd: false),
        },
        [ShopTabEnum.SceneGift] = new(ShopModuleEnum.SceneGift, root => new SceneGiftWidget(root))
        {
            IsOffered = () => !ShopSceneMgr.I.IsBuyAllSceneGift(),
            CountDots = () => ShopSceneMgr.I.CheckRedNotify(out int count) ? count : 0,
            OnSeen = () => ShopSceneMgr.I.SyncRedInfo(isAdd: false),
        },
        [ShopTabEnum.CommonGift] = new(ShopModuleEnum.CommonGift, root => new CommonGiftWidget(root))
        {
            IsOffered = () => CommonGiftMgr.I.GetCommonTabIsShow(),
            CountDots = () => CommonGiftMgr.I.CheckRedNotify(out int count) ? count : 0,
            OnSeen = () => CommonGiftMgr.I.SyncRedInfo(isAdd: false),
        },
        [ShopTabEnum.AdShop] = new(ShopModuleEnum.AdShop, root => new AdShopWidget(root)) { IsOffered = () => AdShopGameData.I.AreAdvertsOn },
        [ShopTabEnum.Treasure] = new(ShopModuleEnum.TreasureBox, root => new TreasureWidget(root.Child("View/Content/Treasure")))
        {
            CountDots = () => TreasureMgr.I.GetTreasureUsedCount(),
            IsCounted = true,
        },
    };

    /// <summary>Brings the chosen tab into sight, with some of those behind it.</summary>
    const float StripStep = 1.5f;

    readonly Dictionary<ShopTabEnum, UIWidgetBase> pages = [];
    readonly List<(ShopTabEnum Id, SkelnTab Tab, RedWidget Red)> tabs = [];

    [PopupField("")] UIGift parts;
    [PopupField("Root/Shop/TopResource")] TopResourceWidget resWidget;
    [PopupField("Root/Shop/Credit")] Text credit;

    int tabIndex;
    bool isAskingCredit;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;

    /// <summary>The tabs in their order. The first row of the table is none.</summary>
    static IEnumerable<CR8GiftLableNew> Rows =>
        CH<CR8GiftLableNew>.RawList().Skip(1).Where(row => row.Internal != 0 && kinds.TryGetValue((ShopTabEnum)row.Id, out var kind) && kind.IsOffered());

    /// <summary>The page in sight.</summary>
    UIWidgetBase Page => pages[tabs[tabIndex].Id];

    public static bool HasTab(ShopTabEnum tab) => Rows.Any(row => row.Id == (int)tab);

    /// <summary>How much there is to claim or to look at, on all pages.</summary>
    public static int CountDots() => Rows.Sum(row => kinds[(ShopTabEnum)row.Id].CountDots());

    /// <summary>Shows another page of the open window.</summary>
    public void SetData(UIGiftData data)
    {
        resWidget.SetData();
        ShowCredit();
        BuildTabs();
        int wanted = tabs.FindIndex(tab => tab.Id == data.tabModule);
        Select(wanted < 0 ? Math.Min(tabIndex, tabs.Count - 1) : wanted);
    }

    protected override void OnLoad()
    {
        parts.BtnLeft.OnClick(() => Select(tabIndex - 1));
        parts.BtnRight.OnClick(() => Select(tabIndex + 1));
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

    static bool Has(GiftTypeEnum kind) => GiftGameData.I.GetPeriodGiftDats(kind) is not [];

    void BuildTabs()
    {
        tabs.Clear();
        var rows = Rows.ToList();
        UIHelper.FillList(parts.SBarTab.Content.SceneObject, rows.Count, func: (index, node, _) => AddTab(rows[index], node, index));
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
        tabs.Add((id, tab, new RedWidget(node.Child("Red"))));
        if (!pages.ContainsKey(id)) pages[id] = kinds[id].Create(parts.GoContent.Child($"{id}"));
        ShowRed(id);
    }

    void Select(int index)
    {
        if (index < 0 || index >= tabs.Count) return;

        tabIndex = index;
        foreach (var (place, tab) in tabs.Index()) tab.Tab.On = place == index;
        foreach (var id in pages.Keys) parts.GoContent.Child($"{id}").Active = id == tabs[index].Id;
        parts.SBarTab.Normalized = new(Math.Min(index * StripStep / tabs.Count, 1), 0);
        Page.SetData();
        kinds[tabs[index].Id].OnSeen?.Invoke();
    }

    [PopupEvent(TEventType.ShopRed)]
    void ShowRed(ShopTabEnum id)
    {
        if (tabs.Find(tab => tab.Id == id).Red is { } red) red.SetData(kinds[id].CountDots(), kinds[id].IsCounted);
    }

    /// <summary>A page goes with its last pack; from there it goes on to the chests. New packs may bring a page.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnModuleRefresh(ShopModuleEnum module)
    {
        var shown = tabs[tabIndex].Id;
        bool hasSameTabs = Rows.Select(row => (ShopTabEnum)row.Id).SequenceEqual(tabs.Select(tab => tab.Id));
        if (!hasSameTabs)
            SetData(new UIGiftData { tabModule = HasTab(shown) ? shown : ShopTabEnum.Treasure });
        else if (kinds[shown].Module == module)
            Page.SetData();

        foreach (var tab in tabs) ShowRed(tab.Id);
        ShowCredit();
    }

    /// <summary>All prices are paid with it, so it stands beside them.</summary>
    async void ShowCredit()
    {
        if (isAskingCredit) return;

        isAskingCredit = true;
        string? left = await LocalStore.QueryCredit();
        isAskingCredit = false;
        if (left != null) credit.Alive?.Value = LocalizationMgr.Format("Shop_play_credit", left);
    }
}
