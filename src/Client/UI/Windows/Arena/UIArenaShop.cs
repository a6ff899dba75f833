namespace UI;

public sealed class UIArenaShopData : PopupData;

/// <summary>Sells items for arena medals. Each item has a limit per season.</summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaShop")]
public sealed class UIArenaShop : HistoricPopupLayer
{
    const int CellsPerRow = 4;
    const int Medal = 11151010;

    readonly Dictionary<SceneObject, UIArenaShopItem> goods = [];

    [PopupField("Root/Title/time_di/time")] Text refreshCdTimeTx;
    [PopupField("Root/Coin/Layout/Text")] Text arenaCoinNumTx;
    [PopupField("Root/Shop/Content/ItemStore/ScrollView")] SkelnLoopListView loopListView;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    protected override void OnShown()
    {
        Every(1, ShowTime);
        ShowTime();
        ShowMedals();
        ShowGoods();
        loopListView.MovePanelToItemIndex(0);
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void ShowMedals() => arenaCoinNumTx.Value = $"{PlayerAssetsMgr.I.GetAssetCountByTypID(AssetType.Vm, Medal)}";

    [PopupEvent(TEventType.ArenaShopBuyAck)]
    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void ShowGoods()
    {
        var lines = CH<CArenaStoreItem>.RawList().Chunk(CellsPerRow).ToArray();
        loopListView.SetRows(lines, ShowLine, resetPos: false);
    }

    void ShowLine(SceneObject line, CArenaStoreItem[] items) => UIHelper.FillSlots(
        UIHelper.NumberedNodes(line, "item", CellsPerRow), items,
        (cell, item) => goods.GetOrAdd(cell, node => new UIArenaShopItem(node)).Show(item));

    void ShowTime() => refreshCdTimeTx.Value = ArenaClock.UntilNextSeason;
}

/// <summary>An item in the arena shop.</summary>
public sealed class UIArenaShopItem(SceneObject root)
{
    readonly ItemNewWidget item = new(root);
    readonly Text limitTx = root.Get<Text>("num/Text"), priceTx = root.Get<Text>("Coin/Layout/Text");

    public void Show(CArenaStoreItem row)
    {
        var good = new ItemData(row.Good.Id, row.Good.Val);
        item.SetData(good);
        item.SetDesc(good.GetShowTopName());
        root.OnClick(() => Offer(row), unless: () => RemainingOf(row) > 0 ? null : "ErrCodeShopBuyLimitErr");
        limitTx.Value = $"{RemainingOf(row)}/{row.Limit}";
        priceTx.Value = $"{row.Price[0].Val}";
        ShortageColor.Show(priceTx, () => !CanPay(row, count: 1));
    }

    static int RemainingOf(CArenaStoreItem row) => row.Limit - ArenaGameData.I.GetShopItemBuyTimes(row.Id);

    /// <summary>Offers an item, unless a purchase is still unanswered: until then, the remaining number isn't known.</summary>
    static void Offer(CArenaStoreItem row)
    {
        if (MessageMgr.IsAnswerPending(typeof(ArenaShopBuyAck)))
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
            return;
        }

        var price = row.Price[0];
        PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData
        {
            Item = CH<CItem>.I(row.Good.Id),
            NeedNum = 1,
            itemShowNum = row.Good.Val,
            oneCost = new VMData(price.Id, price.Val),
            maxBuy = RemainingOf(row),
            clickBuyAction = count => Buy(row, count),
        });
    }

    static void Buy(CArenaStoreItem row, int count)
    {
        if (CanPay(row, count))
            ArenaGameData.I.ArenaShopBuyItemReq(row.Id, count);
        else
            FloatTips.FloatKey("Arena_Store_Insufficient_Medal_Tips");
    }

    static bool CanPay(CArenaStoreItem row, int count)
    {
        var price = row.Price[0];
        return PlayerAssetsMgr.I.GetAssetCountByTypID(price.Typ, price.Id) >= (long)price.Val * count;
    }
}
