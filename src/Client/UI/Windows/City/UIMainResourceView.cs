namespace UI;

public sealed class UIMainResourcePopData : PopupData
{
    /// <summary>The full amounts needed, not just what is missing.</summary>
    public List<CValTypId_isi> needList = [];

    /// <summary>1 to 4 for gold, food, wood and crystal.</summary>
    public int pageIndex;
}

/// <summary>Template references to the labels.</summary>
public sealed class UIMainResourceViewPop : Component
{
    public Text TextProtect, TextUnProtect;
}

/// <summary>
/// Pages for gold, food, wood and crystal. Each shows how much is safe from attackers, and the items that provide more, to use or buy. If
/// opened for a price that the player can't pay, also shows what is missing.
/// </summary>
[Popup("MainCity/1201UI_resource")]
public sealed partial class UIMainResourceView : HistoricPopup
{
    const int Gold = 1;
    const string LimitReachedKey = "ERRCODE_assetmaxget", CannotAffordKey = "Resources_Protect_Text_3";

    static readonly Page[] pages =
    [
        new("Gold", ConfigID.VM_Gold, "gold", "City_Resource_Mine", GameConfig.PROP_PROTECT_GOLD),
        new("Food", ConfigID.VM_Corn, "food", "Unlock_Farmland", GameConfig.PROP_PROTECT_FARM),
        new("Wood", ConfigID.VM_Wood, "wood", "Unlock_LoggingCamps", GameConfig.PROP_PROTECT_WOOD),
        new("Gems", ConfigID.VM_Crystal, "crystal", "Unlock_CrystalOre", GameConfig.PROP_PROTECT_CRYSTAL),
    ];

    [PopupField("")] UIMainResourceViewPop labels;
    [PopupField("Root/TopBar/MenuRoot/Menu")] SceneObject tabs;
    [PopupField("Root/Centre/list")] SceneObject listRoot;
    [PopupField("Root/Centre/list/ScrollView")] SkelnLoopListView list;
    [PopupField("Diamond")] SceneObject diamonds;

    int pageIndex = Gold;

    /// <summary>The open bubble that offers more at once. There is never more than one.</summary>
    SceneObject? openBubble;

    /// <summary>When the last of an item was used. The next item then moves into its place, below the pointer.</summary>
    ClickGuard usedUp;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    /// <summary>Unlock key of each resource, in the order of the pages.</summary>
    public static IReadOnlyList<string> UnlockKeys { get; } = [.. pages.Select(page => page.UnlockKey)];

    UIMainResourcePopData? Request => Data as UIMainResourcePopData;

    Page Shown => pages[pageIndex - 1];

    /// <summary>The number of a resource's page, from 1; 0 for other assets.</summary>
    public static int PageOf(int asset) => 1 + Array.FindIndex(pages, page => page.Asset == asset);

    /// <param name="index">Number of the page, from 1, in the order of the tabs.</param>
    public void SelectPageIndex(int index)
    {
        if (index != pageIndex) HideBubble();
        pageIndex = index;
        chosen.Active = false;
        Refresh(resetPos: true);
    }

    /// <summary>
    /// Refreshes the list. Items bought here are used immediately; the refresh waits for that, or the item would jump to the player's own
    /// items and back.
    /// </summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.ItemStoreAck)]
    [PopupEvent(TEventType.ItemStoreBuyUseAck)]
    [PopupEvent(TEventType.OnNestGuardDailyTreauseTimesNtf)]
    public override void Refresh()
    {
        if (!MessageMgr.IsAnswerPending(typeof(ItemStoreBuyUseAck))) Refresh(resetPos: false);
    }

    protected override void OnLoad()
    {
        diamonds.OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND));
        foreach (var (i, page) in pages.Index())
            tabs.Child($"{page.Node}/Defualt").OnClick(() => SelectPageIndex(i + 1));
        BindTip("Root/Centre/Protected/Info", "Resources_Protect_Text_6");
        BindTip("Root/Centre/Open/Info", "Resources_Protect_Text_7");
        list.mOnBeginDragAction = HideBubble;
        BindNeed();
    }

    protected override void OnShown()
    {
        HideBubble();
        shortages.Clear();
        UpdateShortages();
        SelectPageIndex(FirstShortagePage() ?? Math.Max(Gold, Request?.pageIndex ?? Gold));
    }

    protected override void OnHidden() => HideBubble();

    /// <summary>The reason why the selected resource is still locked, to be shown by buttons; null if it isn't.</summary>
    string? LockReason => MenuOepnUtils.GetLockReason(Shown.UnlockKey);

    void Refresh(bool resetPos)
    {
        UpdateShortages();
        diamonds.Get<Text>("Layout/Text").Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Diamond);
        ShowTabs();
        ShowProtectedAmount();
        ShowNeed();
        ListItems(resetPos);
    }

    void ShowTabs()
    {
        foreach (var page in pages)
        {
            var tab = tabs.Child(page.Node);
            tab.Get<Text>("Defualt/Amount").Value = PlayerAssetsMgr.I.GetShortVMCount(page.Asset);
            tab.Child("Selected").Active = page == Shown;
            tab.Child("Red").Active = MissingOf(page.Asset) > 0;
        }
    }

    void ShowProtectedAmount()
    {
        long safe = (long)PlayerPropGameData.Bonus(Shown.ProtectionBonus);
        labels.TextProtect.Value = UIStringUtils.ExchangeValue(Math.Min(safe, Shown.Owned));
        labels.TextUnProtect.Value = UIStringUtils.ExchangeValue(Math.Max(0, Shown.Owned - safe));
    }

    void ListItems(bool resetPos)
    {
        var items = Shown.Items();

        // Owned items come first, then the depots, and finally items that cost diamonds.
        if (LPlayer.I.DepotResList.Exists(depot => depot.ID == pageIndex))
            items.Insert(items.Count(item => item.Owned > 0), ResourceItem.Depot);
        list.SetRows(items, root => new ResourceItemRow(root, this), (row, item) => row.SetData(item), resetPos);
    }

    void BindTip(string button, string textKey)
    {
        var node = sceneObject.Child(button);
        node.OnClick(() => UIBubbleTipsMgr.I.ShowTip(new()
        {
            desc = LocalizationMgr.Get(textKey),
            pos = node.Transform.Position,
            PosOffset = new(0, 50, 0),
            arrowDir = ArrowDir.Down,
            refTransform = node.Transform,
        }));
    }

    void ShowBubble(SceneObject bubble)
    {
        if (openBubble != bubble) HideBubble();
        openBubble = bubble;
        bubble.Active = true;
    }

    void HideBubble()
    {
        openBubble.Alive?.Active = false;
        openBubble = null;
    }

    /// <param name="Node">Name of the page's tab.</param>
    /// <param name="Class">Class of its items in the store.</param>
    /// <param name="ProtectionBonus">Bonus with the amount that is safe from attackers.</param>
    sealed record Page(string Node, int Asset, string Class, string UnlockKey, int ProtectionBonus)
    {
        public long Owned => PlayerAssetsMgr.I.GetVMCount(Asset);

        /// <summary>
        /// How much the store may still sell today. Only whole lots are counted, so part of another lot may be left as well.
        /// </summary>
        public long AmountLeftForSale => ItemStoreMgr.I.GetItemStoreDataByItemID(Asset) is { } lots
            ? Math.Min(MaxForSale, (ItemStoreMgr.I.GetRemainingPurchases(lots) + 1) * lots.assets.val - 1)
            : MaxForSale;

        long MaxForSale => TableSet.Current.MaxForSale(LevelGameData.I.CurrGameLevel, Asset);

        /// <summary>Lists income items first, then other items that the player owns, then those that the store sells.</summary>
        public List<ResourceItem> Items() =>
        [
            .. from item in PlayerAssetsMgr.I.GetItemsGranting(AssetType.Vm, Asset)
               where item.Class != ShopBagData.NestGuardTreasure || ShopBagData.TreasuresLeftToday > 0
               let row = new ResourceItem(item.ConfigID, item.Count, Asset)
               orderby item.Class != ShopBagData.IncomeHours, row.Worth
               select row,
            .. from id in PlayerAssetsCfgHelper.GetItemStoreByClass(Class) ?? []
               where PlayerAssetsMgr.I.GetItemCountByID(id) == 0
               orderby id
               select new ResourceItem(id, 0, Asset),
        ];
    }
}
