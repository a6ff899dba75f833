namespace UI;

/// <summary>An offer for gold or diamonds: a gift pack, or a row of the advert shop.</summary>
/// <param name="id">Id of the gift pack or of the row.</param>
public sealed record GetAssetPopData(
    int id, string Name, string Description, ShopBtnTypeEnum shopBtnTypeEnum, int iconDisplayKey, GameCurrencyEnum type, bool isGift)
{
    const int SmallestDiamondPack = 10001;

    public GiftItemData? giftData =>
        isGift ? GiftGameData.I.GetPeriodGiftData(id, IsGold ? GiftTypeEnum.Coin : GiftTypeEnum.Diamond) : null;

    public CADShop? adShopCfg => isGift ? null : CH<CADShop>.I(id);

    public AdShopData? adsGoods => adShopCfg is { } row ? AdShopGameData.I.GetAdGroupData(row.Group) : null;

    public ShopItemData? diamondMoneyItemData =>
        TreasureMgr.I.GetShopDataByType(ShopTypeEnum.Diamond)?.Find(good => good.CfgId == SmallestDiamondPack);

    public string showName => giftData?.GetDesc() ?? Name;

    public string showDesc => isGift ? LocalizationMgr.Get("Quick_Access_ByGift") : Description;

    /// <summary>Empty for a row of the advert shop while adverts are off.</summary>
    public string iconCount
    {
        get
        {
            if (!isGift && adsGoods == null) return "";
            return IsGold ? $"x{UIStringUtils.ExchangeValue(Amount)}" : $"x{Amount}";
        }
    }

    bool IsGold => type == GameCurrencyEnum.CURRENCY_GOLD;

    long Amount
    {
        get
        {
            if (adShopCfg is not { } row) return giftData?.GetReward(includeFirst: true).FirstOrDefault()?.val ?? 0;
            if (shopBtnTypeEnum == ShopBtnTypeEnum.Free) return row.Amount;
            if (IsGold) return ItemStoreMgr.I.GetItemStoreData(MetaConfig.ItemstoreID)?.assets.val ?? 0;
            return diamondMoneyItemData?.VmNum ?? 0;
        }
    }
}
