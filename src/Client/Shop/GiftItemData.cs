namespace Game.Data;

/// <summary>A pack as offered by the server: its texts, its contents, its price, and how often and how long it can be bought.</summary>
public sealed class GiftItemData(GiftInfo offer)
{
    // Types of purchase limits, as numbered by the server. The game's packs only use the first two.
    const int PerPeriod = 0;
    const int LifetimeLimit = 1;
    const int TimeLimited = 2;
    const int WhileAvailable = 3;

    public int CfgId => offer.id;
    public GiftTypeEnum Type => (GiftTypeEnum)offer.type;
    public CR8Gift? Row => CH<CR8Gift>.I(offer.id);

    /// <summary>The packs of a group share a tab.</summary>
    public int Group => Row?.Group ?? 0;

    public int GetPriority() => Row?.Priority ?? 0;
    public int GetGiftParam1() => offer.param1;
    public int GetGiftParam2() => offer.param2;

    public string GetName() => LocalizationMgr.Get(offer.name);

    /// <summary>The key of its picture.</summary>
    public string GetAssets() => offer.asset;

    /// <summary>Label on the pack's picture; empty for most.</summary>
    public string GetGiftLabel() => LocalizationMgr.Get(offer.label);

    /// <summary>The description. That of a supply card contains the daily amount.</summary>
    public string GetDesc() =>
        DailySupply is { } daily ? LocalizationMgr.Format(offer.desc, daily.val) : LocalizationMgr.Get(offer.desc);

    /// <summary>A sentence about the value of the contents. Returns the description if the pack has no such value.</summary>
    public string GetValueDesc() => offer.rewardValue > 0
        ? LocalizationMgr.Format("Gift_common_desc_2", UIStringUtils.ExchangeCostValue(offer.rewardValue))
        : GetDesc();

    /// <summary>Value of the contents in relation to the price, in percent.</summary>
    public int RewardRoi => offer.rewardRoi;

    /// <summary><see cref="RewardRoi"/> as displayed to the player.</summary>
    public string GetPercentDesc() => LocalizationMgr.Format("Gift_RewardRoi_desc", offer.rewardRoi);

    /// <summary>The contents, optionally without the first reward.</summary>
    public List<TypIDVal> GetReward(bool includeFirst) => includeFirst ? offer.giftShow : [.. offer.giftShow.Skip(1)];

    /// <summary>Null for all but supply cards.</summary>
    public TypIDVal? DailySupply => Type == GiftTypeEnum.Commerce && CH<CR8Supply>.I(offer.param1) is { } supply
        ? CH<CReward>.I(supply.DailyReward)?.Rewards().FirstOrDefault()
        : null;

    public int GetDiamondCount() => offer.diamond;

    /// <summary>The diamonds that the first purchase adds.</summary>
    public int GetDiamondExtraCount() => offer.firstGift;

    /// <summary>Adds the diamonds that a card gives immediately, in addition to its later rewards.</summary>
    public string AppendDiamonds(string text) =>
        offer.diamond == 0 ? text : LocalizationMgr.Format("Gift_and_at_once", text, offer.diamond);

    /// <summary>The price row, which is also the store's product.</summary>
    public int GetProductId() => offer.price;

    public string GetPrice() => PriceOf($"{offer.price}");

    /// <summary>Text of the button for buying the pack: the price, or that it has already been bought.</summary>
    public string GetPriceStr() => IsSoldOut ? LocalizationMgr.Get("Gift_dailygift_btn_01") : GetPrice();

    /// <summary>
    /// The price before the discount, in the same format as the store's current price. Empty without a discount, as for all of the game's
    /// packs.
    /// </summary>
    public string GetPercentPrice()
    {
        string price = GetPrice();
        string digits = string.Concat(price.Where(letter => char.IsAsciiDigit(letter) || letter == '.'));
        if (offer.percent <= 0 || !decimal.TryParse(digits, out decimal now)) return "";

        int decimals = digits.Contains('.') ? 2 : 0;
        decimal former = Math.Round(now * offer.percent / 100, decimals);
        return price.Replace(digits, former.ToString($"F{decimals}"));
    }

    /// <summary>Whether the pack can be bought, but costs more paper suns than the player has.</summary>
    public bool IsTooExpensive => !IsSoldOut && IsUnaffordable(offer.price);

    /// <summary>Whether a product costs more paper suns than the player has.</summary>
    public static bool IsUnaffordable(int product) =>
        LocalStore.Credit is { } credit && CH<CR8GiftPrice>.I(product)?.Suns > credit.Suns;

    /// <summary>A product's price as formatted by the store, or the price from the table until the store has answered.</summary>
    public static string PriceOf(string product) => LPay.I.TryGetProductItem(product, out var productItem)
        ? productItem.formattedPrice
        : PaperSuns.Write(CH<CR8GiftPrice>.I(int.Parse(product))?.Suns ?? 0);

    public int GetBuyLimit() => offer.BuyLimit;
    public int GetBuyCount() => offer.Bought;

    /// <summary>For a supply card, the number of times that it has paid out; 0 for other packs.</summary>
    public int GetBuyCount2() => offer.cyBought;

    /// <summary>Whether the pack can't be bought now. Also true for supply cards and the growth fund while the player has them.</summary>
    public bool IsSoldOut => Type switch
    {
        GiftTypeEnum.Commerce => MonthCardMgr.I.GetHavaCard(MonthCardMgr.KindOfSupplies(offer.param1)),
        GiftTypeEnum.Grow => GrouthFundMgr.I.IsBuyGrouthGift(),
        _ => GiftGameData.I.CheckGiftLimitBuy(offer.id),
    };

    public bool IsLimitGift(int boughtEver) => offer.buyType switch
    {
        PerPeriod or TimeLimited => IsReached(offer.BuyLimit, offer.Bought) || IsReached(offer.cyLimit, offer.cyBought),
        LifetimeLimit => IsReached(offer.BuyLimit, boughtEver),
        WhileAvailable => GameTime.Time > (offer.timeLimitStart + offer.interval) * 1000,
        _ => true,
    };

    /// <summary>Whether the number of purchases is limited for a period. False for packs with a lifetime limit or none.</summary>
    public bool HasEndTime => offer.BuyLimit > 0 && offer.buyType != LifetimeLimit;

    /// <summary>When the offer ends or its limit is reset, in milliseconds.</summary>
    public long GetInvalidTime()
    {
        long seconds = offer.buyType == TimeLimited ? offer.timeLimitStart + offer.interval : offer.invalidTime;
        return seconds * 1000;
    }

    static bool IsReached(int limit, int bought) => limit != 0 && bought >= limit;
}
