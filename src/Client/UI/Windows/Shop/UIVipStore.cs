namespace UI;

/// <summary>The VIP shop, with the items that each level unlocks.</summary>
[Popup("Vip/UIVipShop")]
public sealed class UIVipStore : HistoricPopupLayer
{
    const int GoodsPerRow = 4;

    /// <summary>Heights of a shelf's title and of a row of items, in design units.</summary>
    const int HeadHeight = 80, RowHeight = 360;

    [PopupField("Root/TopMask/Top")] VipLevelWidget ownLevel;
    [PopupField("Root/TopMask/TopResource")] TopResourceWidget topResource;
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/ButtomText")] Text bottomText;

    public override bool LFullScreen => true;

    protected internal override void OnDataUpdated(object? data) => Show(fromStart: false);

    protected override void OnPreShown()
    {
        topResource.SetData();
        bottomText.Value = LocalizationMgr.Get("Vip_fresh_tips");
        Show(fromStart: true);
    }

    protected override void OnHidden() => topResource.Clear();

    void Show(bool fromStart)
    {
        ownLevel.SetData();
        bool isBroad = Columns.IsBroad(sceneObject);
        var rows = VipGameData.I.vipStoreDatas.Values.Chunk(isBroad ? 2 : 1).ToList();
        loopListView.SetRows(rows, (row, shelves) => FillRow(row, shelves, isBroad), fromStart);
    }

    static void FillRow(SceneObject row, VipStorageData[] shelves, bool isBroad)
    {
        float height = shelves.Max(HeightOf);
        row.RectTransform.Size = row.RectTransform.Size with { Y = height };
        Fill(row, shelves[0], height);

        // If a shelf has no neighbour, keep it at the normal width.
        var second = row.Child("Second");
        second.Active = isBroad;
        foreach (var part in second.Children) part.Active = shelves.Length > 1;
        if (shelves.Length > 1) Fill(second, shelves[1], height);
    }

    static int HeightOf(VipStorageData shelf)
    {
        int rows = (shelf.storeListDatas.Count + GoodsPerRow - 1) / GoodsPerRow;
        return HeadHeight + RowHeight * rows;
    }

    static void Fill(SceneObject place, VipStorageData shelf, float height)
    {
        place.Get<Text>("Title/Text").Value = shelf.title;
        var board = place.Child("Items").RectTransform;
        board.Size = board.Size with { Y = height };
        UIHelper.FillList(place.Child("Items/Grid"), shelf.storeListDatas, (cell, item) => new VipItemWidget(cell).SetData(item));
    }

    [PopupEvent(TEventType.VipInfoChanged)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnLevelChanged() => Show(fromStart: false);

    /// <summary>Requests the items again after a reconnect, since a purchase may have succeeded or a new week begun.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void RequestGoods() => VipManager.I.OpenVipStore(Context);

    [PopupEvent(TEventType.NewShopBuyAck)]
    void OnBought(ShopType shop)
    {
        if (shop == ShopType.SHOP_VIP) Show(fromStart: false);
    }
}

/// <summary>An item in the VIP shop.</summary>
public sealed class VipItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Count/Text")] Text countText;
    [PopupField("Count/LockText")] Text lockText;
    [PopupField("Price/Layout/Text")] Text price;
    [PopupField("Price/Layout/Icon")] Image currency;
    [PopupField("Price/Discount")] SceneObject discount;
    [PopupField("Price/Discount/Text")] Text fullPrice;
    [PopupField("Tip")] Image tip;
    [PopupField("Tip/Text")] Text percent;
    [PopupField("Black")] SceneObject black;

    public void SetData(VipStoreItems goods)
    {
        bool isLocked = VipGameData.I.curVipLevel < goods.cfg.Level;
        UIItemNewUtils.SetData(
            rootObj, new TypIDVal { typ = goods.cfg.Type, ID = goods.cfg.Good, val = 1 }, needTips: false, needCount: false);
        countText.Value = isLocked ? "" : goods.GetCountShow();
        lockText.Value = isLocked ? goods.GetCountShow() : "";
        black.Active = isLocked;
        ShowPrice(goods);
        rootObj.OnClick(() => Buy(goods), unless: () => goods.GetCurLeftCount() < 1 ? "Vip_store_tip_2" : null);
    }

    void ShowPrice(VipStoreItems goods)
    {
        var cost = goods.GetCost();
        price.Value = UIStringUtils.ExchangeValue(cost.Count);
        ShortageColor.Show(price, () => !ShopMgr.I.CheckCostEnough(cost));
        UIHelper.SetImage(currency, cost.DisplayKey);

        discount.Active = cost.Cfg?.Id == ConfigID.VM_Diamond && goods.cfg.Percent > 0;
        fullPrice.Value = goods.GetOriginPrice();
        tip.SceneObject.Active = goods.cfg.Percent > 0;
        Theme.Recolor(tip, goods.cfg.Discount == 1 ? "gold" : "red");
        percent.Value = $"-{goods.cfg.Percent}%";
    }

    /// <summary>Offers an item. For an item of a higher level, says which level unlocks it.</summary>
    static void Buy(VipStoreItems goods)
    {
        if (VipGameData.I.curVipLevel < goods.cfg.Level)
            FloatTips.FloatMsg(LocalizationMgr.Format("Vip_store_tip_1", goods.cfg.Level));
        else
            SubShopMgr.I.ShowBuyDialog(ShopType.SHOP_VIP, goods.id, CH<CItem>.I(goods.cfg.Good), goods.GetCost(), goods.GetCurLeftCount());
    }
}
