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

    /// <summary>All packs of a type, by priority.</summary>
    public List<GiftItemData> GetPeriodGiftDats(GiftTypeEnum type) =>
        [.. gifts.Values.Where(gift => gift.Type == type).OrderBy(gift => gift.GetPriority())];

    /// <summary>The packs of a type that the player can buy now.</summary>
    public List<GiftItemData> ForSale(GiftTypeEnum type) => GetPeriodGiftDats(type).FindAll(gift => !gift.IsSoldOut);

    public GiftItemData? GetPeriodGiftData(int giftId) => gifts.GetValueOrDefault(giftId);

    public GiftItemData? GetPeriodGiftData(int giftId, GiftTypeEnum type) =>
        GetPeriodGiftData(giftId) is { } gift && gift.Type == type ? gift : null;

    public int GetHistoryGiftCount(int giftId) => history.GetValueOrDefault(giftId);

    public bool CheckIsBuyHistory(int giftId) => GetHistoryGiftCount(giftId) > 0;

    /// <summary>Whether the pack isn't on offer or has reached its limit of purchases.</summary>
    public bool CheckGiftLimitBuy(int giftId) => GetPeriodGiftData(giftId) is not { } gift || gift.IsLimitGift(GetHistoryGiftCount(giftId));

    /// <summary>The stage that has to be won before the pack is offered; 0 for none.</summary>
    public static int StageOf(int giftId) => CH<CR8Gift>.I(giftId)?.Filters.Find(condition => condition.Typ == "stage")?.Val ?? 0;

    /// <summary>Drops all packs of a kind.</summary>
    public void RemoveGiftData(int giftType)
    {
        foreach (var gift in GetPeriodGiftDats((GiftTypeEnum)giftType)) gifts.Remove(gift.CfgId);
    }

    /// <returns>The packs that weren't on offer before.</returns>
    public List<GiftItemData> SetOffers(IEnumerable<GiftList> lists)
    {
        var previousIds = gifts.Keys.ToHashSet();
        gifts.Clear();
        foreach (var offer in lists.SelectMany(list => list.gifts)) UpdateGiftData(offer);
        return [.. gifts.Values.Where(gift => !previousIds.Contains(gift.CfgId))];
    }

    public GiftItemData UpdateGiftData(GiftInfo offer)
    {
        // If the notice about a purchase was lost with the connection, only the offer contains the new number.
        history[offer.id] = Math.Max(GetHistoryGiftCount(offer.id), offer.Bought);

        var gift = new GiftItemData(offer);
        gifts[offer.id] = gift;
        return gift;
    }

    public void SetHistory(IEnumerable<KeyValuePair<int, int>> purchases)
    {
        history.Clear();
        foreach (var (id, count) in purchases) history[id] = count;
    }

    public void AddPurchase(int giftId) => history[giftId] = GetHistoryGiftCount(giftId) + 1;
}
