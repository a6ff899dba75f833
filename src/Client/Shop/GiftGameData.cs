namespace Game.Data;

public enum GiftTypeEnum
{
    None, Base, Daily, Discounts, MonthCard, pass, HeroGift, OffLine, Scene, Coin, Diamond, Resource, Icebreaking, Power, Compound, Grow,
    Common,
    Skin = 18, PopGift, Vip, Commerce, EraGift,
}

/// <summary>The packs that the server offers, and how often the player has bought each.</summary>
public sealed class GiftGameData : SessionIns<GiftGameData>
{
    readonly Dictionary<int, GiftItemData> gifts = [];
    readonly Dictionary<int, int> history = [];

    /// <summary>The packs of a kind in their order.</summary>
    public List<GiftItemData> GetPeriodGiftDats(GiftTypeEnum type) =>
        [.. gifts.Values.Where(gift => gift.Type == type).OrderBy(gift => gift.GetPriority())];

    public GiftItemData? GetPeriodGiftData(int giftId) => gifts.GetValueOrDefault(giftId);

    public GiftItemData? GetPeriodGiftData(int giftId, GiftTypeEnum type) =>
        GetPeriodGiftData(giftId) is { } gift && gift.Type == type ? gift : null;

    public int GetHistoryGiftCount(int giftId) => history.GetValueOrDefault(giftId);

    public bool CheckIsBuyHistory(int giftId) => GetHistoryGiftCount(giftId) > 0;

    /// <summary>True when the pack can't be bought now.</summary>
    public bool CheckGiftLimitBuy(int giftId) => GetPeriodGiftData(giftId) is not { } gift || gift.IsLimitGift(GetHistoryGiftCount(giftId));

    /// <summary>The stage that has to be won before the pack is offered; 0 for none.</summary>
    public static int StageOf(int giftId) => CH<CR8Gift>.I(giftId)?.Filters.Find(condition => condition.Typ == "stage")?.Val ?? 0;

    /// <summary>Drops all packs of a kind.</summary>
    public void RemoveGiftData(int giftType)
    {
        foreach (var gift in GetPeriodGiftDats((GiftTypeEnum)giftType)) gifts.Remove(gift.CfgId);
    }

    /// <returns>Those that weren't on offer before.</returns>
    public List<GiftItemData> SetOffers(IEnumerable<GiftList> lists)
    {
        var known = gifts.Keys.ToHashSet();
        gifts.Clear();
        foreach (var offer in lists.SelectMany(list => list.gifts)) UpdateGiftData(offer);
        return [.. gifts.Values.Where(gift => !known.Contains(gift.CfgId))];
    }

    /// <summary>The notice of a purchase may have been lost with the connection; then only the offers tell of it.</summary>
    public GiftItemData UpdateGiftData(GiftInfo offer)
    {
        history[offer.id] = Math.Max(GetHistoryGiftCount(offer.id), offer.Bought);
        return gifts[offer.id] = new(offer);
    }

    public void SetHistory(IEnumerable<KeyValuePair<int, int>> purchases)
    {
        history.Clear();
        foreach (var (id, count) in purchases) history[id] = count;
    }

    public void AddPurchase(int giftId) => history[giftId] = GetHistoryGiftCount(giftId) + 1;
}

/// <summary>A pack as the server offers it.</summary>
public sealed class GiftItemData(GiftInfo offer)
{
    public int CfgId => offer.id;
    public GiftTypeEnum Type => (GiftTypeEnum)offer.type;
    public CR8Gift? Row => CH<CR8Gift>.I(offer.id);

    public int GetPriority() => Row?.Priority ?? 0;
    public string GetName() => LocalizationMgr.Get(offer.name);

    /// <summary>That of a supply card names what each day brings.</summary>
    public string GetDesc() =>
        DailySupply is { } daily ? LocalizationMgr.Format(offer.desc, daily.val) : LocalizationMgr.Get(offer.desc);

    public string GetAssets() => offer.asset;

    /// <summary>A word on its picture; empty for most.</summary>
    public string GetGiftLabel() => LocalizationMgr.Get(offer.label);

    /// <summary>The price row, which is also the store's product.</summary>
    public int GetProductId() => offer.price;

    public int GetDiamondCount() => offer.diamond;

    /// <summary>What a supply card brings each day; null for all other packs.</summary>
    public TypIDVal? DailySupply => Type == GiftTypeEnum.Commerce && CH<CR8Supply>.I(offer.param1) is { } supply
        ? CH<CReward>.I(supply.DailyReward)?.Rewards().FirstOrDefault()
        : null;

    /// <summary>For cards, which bring diamonds when they are bought, beside what they pay later.</summary>
    public string AddDiamonds(string words) =>
        offer.diamond == 0 ? words : LocalizationMgr.Format("Gift_and_at_once", words, offer.diamond);

    /// <summary>What the first purchase adds.</summary>
    public int GetDiamondExtraCount() => offer.firstGift;

    /// <summary>The packs of a group share a tab.</summary>
    public int Group => Row?.Group ?? 0;

    /// <summary>Whether it can't be bought now. A card can't while it lasts, and only the plain month card can be renewed.</summary>
    public bool IsSoldOut => Type switch
    {
        GiftTypeEnum.Commerce => MonthCardMgr.I.GetHavaCard(MonthCardMgr.KindOfSupplies(offer.param1)),
        GiftTypeEnum.Grow => GrouthFundMgr.I.IsBuyGrouthGift(),
        _ => GiftGameData.I.CheckGiftLimitBuy(offer.id),
    };

    /// <summary>The former price, from the store's own; empty without one.</summary>
    public string GetPercentPrice()
    {
        string price = GetPrice();
        string digits = string.Concat(price.Where(letter => char.IsAsciiDigit(letter) || letter == '.'));
        int decimals = digits.Contains('.') ? 2 : 0;
        return offer.percent > 0 && decimal.TryParse(digits, out decimal now)
            ? price.Replace(digits, Math.Round(now * offer.percent / 100, decimals).ToString($"F{decimals}"))
            : "";
    }

    /// <summary>False for what is always on offer.</summary>
    public bool HasEnd => offer.BuyLimit > 0 && offer.buyType != OnceForAll;

    public int GetGiftParam1() => offer.param1;
    public int GetGiftParam2() => offer.param2;
    public int GetBuyLimit() => offer.BuyLimit;
    public int GetBuyCount() => offer.Bought;

    /// <summary>Within the current period; of a supply card, how often it has brought something.</summary>
    public int GetBuyCount2() => offer.cyBought;

    /// <summary>What it is worth against its price.</summary>
    public string GetPercentDesc() => LocalizationMgr.Format("Gift_RewardRoi_desc", offer.rewardRoi);

    /// <summary>When the offer ends, in milliseconds.</summary>
    public long GetInvalidTime() => (offer.buyType == TimeLimited ? offer.timeLimitStart + offer.interval : offer.invalidTime) * 1000;

    /// <summary>The first reward is the headline, which some pages show apart.</summary>
    public List<TypIDVal> GetReward(bool includeFirst) => includeFirst ? offer.giftShow : [.. offer.giftShow.Skip(1)];

    /// <summary>What it is worth against its price, in percent.</summary>
    public int RewardRoi => offer.rewardRoi;

    /// <summary>What its contents are worth in a sentence, or its own description where nobody has counted that.</summary>
    public string GetValueDesc() => offer.rewardValue > 0
        ? LocalizationMgr.Format("Gift_common_desc_2", UIStringUtils.ExchangeCostValue(offer.rewardValue))
        : GetDesc();

    public string GetPrice() => PriceOf($"{offer.price}");

    /// <summary>It costs more paper suns than the player has.</summary>
    public bool IsTooDear => !IsSoldOut && LocalStore.Credit is { } credit && CH<CR8GiftPrice>.I(offer.price)?.Suns > credit.Suns;

    /// <summary>For the button that buys it: the price, or that it is sold out.</summary>
    public string GetPriceStr() => IsSoldOut ? LocalizationMgr.Get("Gift_dailygift_btn_01") : GetPrice();

    /// <summary>As the store writes it; from the table while the store hasn't answered.</summary>
    public static string PriceOf(string product) => LPay.I.TryGetProductItem(product, out var known)
        ? known.formattedPrice
        : PaperSuns.Write(CH<CR8GiftPrice>.I(int.Parse(product))?.Suns ?? 0);

    public bool IsLimitGift(int boughtEver) => offer.buyType switch
    {
        PerPeriod or TimeLimited => IsReached(offer.BuyLimit, offer.Bought) || IsReached(offer.cyLimit, offer.cyBought),
        OnceForAll => IsReached(offer.BuyLimit, boughtEver),
        WhileItLasts => GameTime.Time > (offer.timeLimitStart + offer.interval) * 1000,
        _ => true,
    };

    const int PerPeriod = 0, OnceForAll = 1, TimeLimited = 2, WhileItLasts = 3;

    static bool IsReached(int limit, int bought) => limit != 0 && bought >= limit;
}
