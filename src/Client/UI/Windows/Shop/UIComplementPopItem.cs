using Way = UI.UIComplementPopItemEnum;

namespace UI;

/// <summary>A way to get more, with its button. Some have a second button for a larger amount.</summary>
public sealed class UIComplementPopItem : UIGridItem
{
    public SceneObject bgYellow, red;
    public SceneObject btnCost, btnQuickCost, btnAdBuy, btnDesc, btnMoney;
    public Image mIcon, btnCostIcon, btnQuickCostIcon;
    public Text mName, redNum, btnDescText, btnMoneyText;
    public Text btnCostNum, btnQuickCostNum, btnQuickBuyNum;
    public UIGrid mRewardGrid;

    float lastClickTime = float.NegativeInfinity;

    /// <summary>Total hero experience from the given hourglasses.</summary>
    public static long GetExpNumber(IEnumerable<ItemData> hourglasses) =>
        hourglasses.Sum(item => new ShopBagData(item.Cfg!, item.Count).GetIncome((int)item.Count)?.Amount ?? 0);

    public void InitEnumData(ComplementPopData way, CommonItem.ItemData? needData)
    {
        UIHelper.SetImage(mIcon, (int)way.popItemEnum, "GetItem", asyncMode: false);
        mName.Value = way.Name ?? LocalizationMgr.Get(UIComplementPop.NameKeyOf(way.popItemEnum));
        bgYellow.Active = way.popItemEnum is Way.Gift or Way.MonthCard or Way.PermanentCard;
        red.Active = false;
        mRewardGrid.Clear();

        btnDescText.Value = LocalizationMgr.Get("Quest_Go_Btn");
        btnMoneyText.Value = LocalizationMgr.Get("Quest_Go_Btn");
        btnQuickCost.Active = false;
        SetUpButton(btnAdBuy, way.btnTypeEnum == ShopBtnTypeEnum.Free, way.click);
        SetUpButton(btnCost, way.btnTypeEnum == ShopBtnTypeEnum.Money, way.click);
        SetUpButton(btnDesc, way.btnTypeEnum == ShopBtnTypeEnum.Desc, way.click, way.UnlockKey);
        SetUpButton(btnMoney, way.btnTypeEnum == ShopBtnTypeEnum.RealMoney, way.click);

        switch (way)
        {
            case ComplementPopADData adverts: ShowWatchedCount(adverts.adShop); break;
            case ComplementPopGiftData pack: ShowGift(GiftGameData.I.GetPeriodGiftData(pack.gift.CfgId) ?? pack.gift); break;
            case ComplementPopItemStoreData sale: ShowSale(sale, needData); break;
            case ComplementPopItemCostItemData stock: ShowStock(stock); break;
        }
    }

    static void ShowPrice(Image icon, Text amount, TypIDVal price, long times)
    {
        RewardLook.Of(price.typ, price.ID).ShowIcon(icon);
        amount.Value = $"{price.val * times}";
        ShortageColor.Show(amount, () => PlayerAssetsMgr.I.GetAssetCountByTypID(price.typ, price.ID) < price.val * times);
    }

    void SetUpButton(SceneObject button, bool isShown, Action? action, string? unlockKey = null)
    {
        button.Active = isShown && action != null;
        button.OnClick(Use, unless: () => unlockKey == null ? null : MenuOepnUtils.GetLockReason(unlockKey));

        void Use()
        {
            if (UIHelper.CheckClick(ref lastClickTime)) action?.Invoke();
        }
    }

    /// <summary>Adds the number of adverts watched today to the name.</summary>
    void ShowWatchedCount(AdShopData adverts) => mName.Value += UIHelper.Aside($"{adverts.limit}/{adverts.GetMaxAdCount()}");

    void ShowGift(GiftItemData gift)
    {
        foreach (var reward in gift.GetReward(includeFirst: true))
            UIItemNewUtils.SetData(mRewardGrid.AddItem(), reward);
        red.Active = gift.RewardRoi > 0;
        redNum.Value = gift.GetPercentDesc();
        ShortageColor.ShowPrice(btnMoneyText, gift);
    }

    void ShowSale(ComplementPopItemStoreData sale, CommonItem.ItemData? need)
    {
        var price = sale.itemStore.costs[0];
        long lot = sale.itemStore.assets.val;
        ShowPrice(btnCostIcon, btnCostNum, price, 1);

        long missing = need == null ? 0 : need.Val - PlayerAssetsMgr.I.GetAssetCountByTypID(need.Typ, need.Id);
        if (missing <= 0) return;

        long purchases = (missing + lot - 1) / lot;
        SetUpButton(btnQuickCost, isShown: true, sale.quickClick);
        ShowPrice(btnQuickCostIcon, btnQuickCostNum, price, purchases);
        btnQuickBuyNum.Value = $"x {ResourceUtils.GetResourceShowStr(purchases * lot)}";
    }

    void ShowStock(ComplementPopItemCostItemData stock)
    {
        if (stock.costItemList.Find(item => item is { Count: > 0, Cfg: not null }) is not { } first) return;

        SetUpButton(btnQuickCost, isShown: true, stock.quickClick);
        RewardLook.Of(AssetType.Item, first.ConfigID).ShowIcon(btnQuickCostIcon);
        mName.Value = LocalizationMgr.Get("Quick_Access_Hourglass_EXP");
        btnDescText.Value = LocalizationMgr.Get("Hourglass_EXP_use");
        btnQuickBuyNum.Value = LocalizationMgr.Get("Hourglass_EXP_use_all");
        btnQuickCostNum.Value = UIStringUtils.ExchangeValue(GetExpNumber(stock.costItemList));
        ShortageColor.Show(btnQuickCostNum, lacking: false);
    }
}
