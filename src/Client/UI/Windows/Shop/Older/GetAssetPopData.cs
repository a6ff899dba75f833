namespace UI;

/// <summary>One offer of gold or diamonds: a gift pack, or a row of the advert shop.</summary>
/// <param name="id">The gift, or the row.</param>
public sealed record GetAssetPopData(
    int id, string Name, string Description, ShopBtnTypeEnum shopBtnTypeEnum, int iconDisplayKey, GameCurrencyEnum type, bool isGift)
{
    const int SmallestDiamondPack = 10001;

    /// <summary>In the column Type of the advert shop: the row names an amount of gold, not a number of stages' worth.</summary>
    const int FixedGold = 3;

    public GiftItemData? giftData =>
        isGift ? GiftGameData.I.GetPeriodGiftData(id, IsGold ? GiftTypeEnum.Coin : GiftTypeEnum.Diamond) : null;

    public CADShop? adShopCfg => isGift ? null : CH<CADShop>.I(id);

    public AdShopData? adsGoods => adShopCfg is { } row ? AdShopGameData.I.GetAdGroupData(row.Group) : null;

    public ShopItemData? diamondMoneyItemData =>
        TreasureMgr.I.GetShopDataByType(ShopTypeEnum.Diamond)?.Find(good => good.CfgId == SmallestDiamondPack);

    public string showName => giftData?.GetDesc() ?? Name;

    public string showDesc => isGift ? LocalizationMgr.Get("Quick_Access_ByGift") : Description;

    /// <summary>Empty while the advert shop doesn't know the row.</summary>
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

            if (shopBtnTypeEnum == ShopBtnTypeEnum.Free)
            {
                bool countsInStages = IsGold && row.Type != FixedGold;
                return countsInStages ? GoldOfStage() * row.Param1 : row.Param1;
            }

            if (IsGold) return ItemStoreMgr.I.GetItemStoreData(MetaConfig.ItemstoreID)?.assets.val ?? 0;
            return diamondMoneyItemData?.VmNum ?? 0;
        }
    }

    /// <summary>What the monsters of the present stage carry.</summary>
    internal static long GoldOfStage()
    {
        var waves = Cfg.C.CR8Stage.GetComposeList(LevelGameData.I.CurrGameLevel);
        return waves.Sum(wave => (long)wave.MonsterNum) * (waves.LastOrDefault()?.MonsterGold ?? 0);
    }
}

/// <summary>One way to get an item, for the older list of offers.</summary>
public sealed class GetPropPopData
{
    public int iconDisplayKey, bgDisPlayKey;
    public string showName = "", percentStr = "", btnDesc = "";
    public ShopBtnTypeEnum shopBtnTypeEnum;
    public Action? clickBtnCallBack;
    public VMData? vmData;
    public List<TypIDVal> rewards = [];
    public bool showBgYellow;
}

/// <summary>The offers of a currency.</summary>
public sealed class UIGetAssetPopData : PopupData
{
    public List<GetAssetPopData> assetPopDatas = [];
    public GetPropPopData? propData;
    public GameCurrencyEnum assetType;
    public int configId;
    public Action? openCallBack, closeCallback;
    public bool srcCanvasOverlayMode, isSilver;
}

/// <summary>The offers of an item.</summary>
public sealed class UIGetPropData : PopupData
{
    public CItem? itemCfg;
    public int needCount, topIconQuality;
    public List<GetPropPopData> propDatas = [];
    public string topIcon = "", topIconFolder = "";
    public Action? openCallBack, closeCallback;
}
