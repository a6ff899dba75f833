namespace UI;

/// <summary>The labels of the resource view that code fills.</summary>
public sealed class UIMainResourceViewPop : Component
{
    public Text TextProtect = null!, TextUnProtect = null!;
}

/// <summary>
/// Gold, food, wood and crystal, a page each: what is safe from attackers, and the items that bring more, used or bought. Opened for a
/// price that the player can't pay, it also shows what is missing.
/// </summary>
[Popup("MainCity/1201UI_resource")]
public sealed partial class UIMainResourceView : HistoricPopup
{
    const int Gold = 1;
    const string TooMuchKey = "ERRCODE_assetmaxget";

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

    /// <summary>The bubble beside a button that offers more at once. Only one is open.</summary>
    SceneObject? openBubble;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    /// <summary>What opens each resource, in the order of the pages.</summary>
    public static IReadOnlyList<string> UnlockKeys { get; } = [.. pages.Select(page => page.UnlockKey)];

    UIMainResourcePopData? Request => Data as UIMainResourcePopData;

    Page Shown => pages[pageIndex - 1];

    /// <param name="index">The number of the page, from 1, in the order of the tabs.</param>
    public void SelectPageIndex(int index)
    {
        if (index != pageIndex) HideBubble();
        pageIndex = index;
        chosen.Active = false;
        Refresh(resetPos: true);
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    public override void Refresh() => Refresh(resetPos: false);

    protected override void OnLoad()
    {
        diamonds.OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND));
        foreach (var (i, page) in pages.Index())
            tabs.Child($"{page.Node}/Defualt").OnClick(() => SelectPageIndex(i + 1));
        Explain("Root/Centre/Protected/Info", "Resources_Protect_Text_6");
        Explain("Root/Centre/Open/Info", "Resources_Protect_Text_7");
        list.mOnBeginDragAction = HideBubble;
        BindNeed();
    }

    protected override void OnShown()
    {
        HideBubble();
        ForgetNeeds();
        SelectPageIndex(FirstNeed() ?? Math.Max(Gold, Request?.pageIndex ?? Gold));
    }

    protected override void OnHidden() => HideBubble();

    /// <summary>Why nothing of the shown resource can be used or bought yet.</summary>
    string? WhyClosed => MenuOepnUtils.WhyClosed(Shown.UnlockKey);

    void Refresh(bool resetPos)
    {
        diamonds.Get<Text>("Layout/Text").Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Diamond);
        ShowTabs();
        ShowWhatIsSafe();
        ShowNeed();
        ListItems(resetPos);
    }

    void ShowTabs()
    {
        foreach (var (i, page) in pages.Index())
        {
            var tab = tabs.Child(page.Node);
            tab.Get<Text>("Defualt/Amount").Value = PlayerAssetsMgr.I.GetShortVMCount(page.Asset);
            tab.Child("Selected").Active = page == Shown;
            tab.Child("Red").Active = MissingOf(page.Asset) > 0;
        }
    }

    void ShowWhatIsSafe()
    {
        long safe = (long)PlayerPropGameData.Bonus(Shown.ProtectedBy);
        labels.TextProtect.Value = UIStringUtils.ExchangeValue(Math.Min(safe, Shown.Owned));
        labels.TextUnProtect.Value = UIStringUtils.ExchangeValue(Math.Max(0, Shown.Owned - safe));
    }

    void ListItems(bool resetPos)
    {
        var items = Shown.Items();

        // Whoever has nothing to use finds first what costs no diamonds.
        if (LPlayer.I.DepotResList.Exists(depot => depot.ID == pageIndex) && items.TrueForAll(item => item.Owned == 0))
            items.Insert(0, ResourceItem.Depot);
        list.SetRows(items, root => new ResourceItemRow(root, this), (row, item) => row.SetData(item), resetPos);
    }

    void Explain(string button, string textKey)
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

    /// <param name="Node">The page's tab.</param>
    /// <param name="Class">The class of its items in the store.</param>
    /// <param name="ProtectedBy">The bonus that says how much no attacker can take.</param>
    sealed record Page(string Node, int Asset, string Class, string UnlockKey, int ProtectedBy)
    {
        public long Owned => PlayerAssetsMgr.I.GetVMCount(Asset);

        /// <summary>How much of it the store sells in a day.</summary>
        public long MostForSale => TableSet.Current.MostForSale(LevelGameData.I.CurrGameLevel, Asset);

        /// <summary>Hours of income come first, then what else the player has.</summary>
        public List<ResourceItem> Items() =>
        [
            .. from item in PlayerAssetsMgr.I.GetItemListByClass(ShopBagData.HoursOfIncome)
               where item.GetEffectId(0) == Asset
               select new ResourceItem(item.ConfigID, item.Count),
            .. from id in PlayerAssetsCfgHelper.GetItemStoreByClass(Class) ?? []
               let owned = PlayerAssetsMgr.I.GetItemCountByID(id)
               orderby owned == 0, id
               select new ResourceItem(id, owned),
        ];
    }

    /// <summary>An item that brings a resource; the player may have none of it.</summary>
    readonly record struct ResourceItem(int Id, long Owned)
    {
        /// <summary>No item, but the way to the city's own stores.</summary>
        public static ResourceItem Depot => default;

        /// <summary>What one brings.</summary>
        public int Worth => CH<CItem>.I(Id) switch
        {
            { Class: ShopBagData.HoursOfIncome } row => (int)(new ShopBagData(row, 1).GetIncome(1)?.Amount ?? 0),
            { CategoryParam.Effect: [var effect, ..] } => effect.Val,
            _ => 0,
        };

        /// <summary>How many can be used at once.</summary>
        public long Usable => new ItemData(Id, Owned).MaxShow();
    }

    /// <summary>An item with a button to use it, or to buy it where the player has none; or the way to the depots.</summary>
    sealed class ResourceItemRow
    {
        const string Card = "Item/BG/";

        /// <summary>How many a bubble offers to use or to buy at once.</summary>
        const int LargeBatch = 50, SmallBatch = 10;

        readonly UIMainResourceView view;
        readonly ItemNewWidget cell;
        readonly Text name, owned, price, greyPrice;
        readonly SceneObject useButton, buyButton, greyButton, goButton, useBubble, buyBubble;

        ResourceItem item;

        bool IsTooMuch => item.Worth > view.Shown.MostForSale;

        public ResourceItemRow(SceneObject root, UIMainResourceView view)
        {
            this.view = view;
            cell = new ItemNewWidget(root.Child(Card + "Item"));
            owned = root.Get<Text>(Card + "Item/Count");
            name = root.Get<Text>(Card + "Group_txt/name");
            useButton = root.Child(Card + "Buttongreen");
            buyButton = root.Child(Card + "Buttonyellow");
            greyButton = root.Child(Card + "Buttongray");
            goButton = root.Child(Card + "GoBtn");
            price = buyButton.Get<Text>("sp_di/sp_icon/Text");
            greyPrice = greyButton.Get<Text>("num");
            useBubble = useButton.Child("tips");
            buyBubble = buyButton.Child("tips");
            BindButtons();
        }

        void BindButtons()
        {
            useButton.OnClick(() => UseItem(1), unless: () => view.WhyClosed);
            useBubble.Child("Button_max").OnClick(() => UseItem(item.Owned), unless: Reason.WhileOwed<UseItemAck>);
            greyButton.OnClick(() => FloatTips.FloatKey(IsTooMuch ? TooMuchKey : "Resources_Protect_Text_3"));
            goButton.OnClick(() =>
            {
                MainTabs.CloseWindows();
                TaskUtils.GoTo((int)Deed.DepotsEmptied);
            });

            buyButton.OnClick(AskToBuy, unless: () => view.WhyClosed);
            buyBubble.Get<Text>("Button_num/txt").Value = $"x{SmallBatch}";
            buyBubble.Get<Text>("Button_max/txt").Value = $"x{LargeBatch}";
            buyBubble.Child("Button_num").OnClick(() => BuyItem(SmallBatch), unless: Reason.WhileOwed<ItemStoreBuyUseAck>);
            buyBubble.Child("Button_max").OnClick(() => BuyItem(LargeBatch), unless: Reason.WhileOwed<ItemStoreBuyUseAck>);
        }

        public void SetData(ResourceItem shown)
        {
            bool isOther = item.Id != shown.Id;
            item = shown;
            if (isOther && (view.openBubble == useBubble || view.openBubble == buyBubble)) view.HideBubble();

            goButton.Active = item == ResourceItem.Depot;
            if (goButton.Active)
            {
                ShowDepot();
                return;
            }

            ShowItem();
            ShowButtons();
        }

        void ShowItem()
        {
            cell.SetData(new TypIDVal { typ = AssetType.Item, ID = item.Id, val = item.Owned });
            cell.SetDesc(UIStringUtils.ExchangeValue(item.Worth));
            cell.SetCount($"{item.Owned}", needX: item.Owned > 0);
            LackColor.Show(owned, item.Owned == 0);
            name.Value = new ItemData(item.Id, 0).GetShowName();
        }

        void ShowButtons()
        {
            bool isOwned = item.Owned > 0;
            long cost = isOwned ? 0 : new ItemData(item.Id, 0).GetPriceInfo(1).val;
            bool isAffordable = PlayerAssetsMgr.I.HasDiamonds(cost);
            price.Value = $"{cost}";
            greyPrice.Value = $"{cost}";
            LackColor.Show(greyPrice, !isAffordable);

            useButton.Active = isOwned;
            buyButton.Active = !isOwned && isAffordable && !IsTooMuch;
            greyButton.Active = !isOwned && !buyButton.Active;
        }

        void ShowDepot()
        {
            cell.SetData(new TypIDVal { typ = AssetType.Vm, ID = view.Shown.Asset }, needCount: false);
            name.Value = LocalizationMgr.Get("Resources_depot");
            useButton.Active = false;
            buyButton.Active = false;
            greyButton.Active = false;
        }

        void UseItem(long count)
        {
            count = Math.Min(count, item.Usable);
            if (count < 1) return;

            SetTipsState(item.Owned - count);
            PlayerAssetsMgr.I.UseItem(new UseItem { CfgID = item.Id, count = (int)count });
        }

        /// <summary>
        /// Offers, after one was used, to use many more at once. How many are left for that is known when the last use has been answered.
        /// </summary>
        void SetTipsState(long left)
        {
            if (left < 2)
            {
                view.HideBubble();
                return;
            }

            int batch = left > LargeBatch ? LargeBatch : SmallBatch;
            var button = useBubble.Child("Button_num");
            button.Active = left > SmallBatch;
            button.Get<Text>("txt").Value = $"x{batch}";
            button.OnClick(() => UseItem(batch), unless: Reason.WhileOwed<UseItemAck>);
            view.ShowBubble(useBubble);
        }

        /// <summary>Buys one of the item after a question. Who doesn't want to be asked can then buy many at once.</summary>
        void AskToBuy()
        {
            view.HideBubble();
            if (MaskGameData.I.SecondConfirm.GetValueOrDefault((int)OpenSecondEnum.MainResource))
                view.ShowBubble(buyBubble);
            long cost = new ItemData(item.Id, 0).GetPriceInfo(1).val;
            UIHelper.CostGoldToDo(() => BuyItem(1), cost, openComfirmBtn: true, openSecondEnum: OpenSecondEnum.MainResource);
        }

        void BuyItem(int count)
        {
            if (PlayerAssetsCfgHelper.GetItemStoreConfigByItemID(item.Id) is not { } offer) return;

            PlayerAssetsMgr.I.ItemStoreBuyUse(offer.Id, count, new UseItem { CfgID = item.Id, count = count });
        }
    }
}
