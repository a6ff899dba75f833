using Cfg;

namespace LocalServer;

/// <summary>Gift packs: which are on offer, how often each may be bought, and what it brings.</summary>
sealed class GiftFeature(TableSet tables, AssetFeature assets)
{
    /// <summary>The client's kinds of packs that are known here.</summary>
    const int Daily = 2;

    /// <summary>By <see cref="CR8Gift.BuyType"/>: the limit counts all purchases, not those of a day.</summary>
    const int OnceForAll = 1;

    static readonly DateTimeOffset Never = new(2100, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public GetGiftsInfoAck List(Player player, GetGiftsInfoReq request)
    {
        player.Schedule(new DailyGiftsRenewed(), EndOfDay(player));
        return new() { giftsMap = Offers(player), boughtGifts = new(player.GiftHistory.Purchases) };
    }

    public void OnRenewed(Player player, DailyGiftsRenewed _)
    {
        if (player.Session == null) return;

        player.Send(new GiftsInfoNtf { giftsMap = Offers(player) });
        player.Schedule(new DailyGiftsRenewed(), EndOfDay(player));
    }

    /// <summary>The pack, if the player may buy it now.</summary>
    public CR8Gift? FindForSale(Player player, int giftId) =>
        tables.Find<CR8Gift>(giftId) is { } pack && (pack.BuyLimit == 0 || TimesBought(player, pack) < pack.BuyLimit) ? pack : null;

    /// <summary>Hands over a pack that is paid for, whatever has become of the offer since.</summary>
    public void Deliver(Player player, int giftId)
    {
        var pack = tables.Get<CR8Gift>(giftId);
        assets.Grant(player, ContentsOf(player, pack));

        player.GiftHistory.Add(giftId);
        var today = player.BoughtToday.Gifts;
        today[giftId] = today.GetValueOrDefault(giftId) + 1;
        player.Send(new UpdateGiftNtf { gift = Describe(player, pack) });
        player.Raise(new PackBought(pack));
    }

    static DateTimeOffset EndOfDay(Player player) => DateTimeOffset.UnixEpoch.AddDays(player.Day + 1);

    static int TimesBought(Player player, CR8Gift pack) =>
        (pack.BuyType == OnceForAll ? player.GiftHistory.Purchases : player.BoughtToday.Gifts).GetValueOrDefault(pack.Id);

    Dictionary<int, GiftList> Offers(Player player) => tables.All<CR8Gift>()
        .GroupBy(pack => pack.Type)
        .ToDictionary(kind => kind.Key, kind => new GiftList { gifts = [.. kind.Select(pack => Describe(player, pack))] });

    /// <summary>With the diamonds, and with as many again as the first purchase adds.</summary>
    List<Amount> ContentsOf(Player player, CR8Gift pack)
    {
        int bonus = player.GiftHistory.Purchases.ContainsKey(pack.Id) ? 0 : pack.FirstGift;
        return Amount.Sum([Amount.Diamonds(pack.Diamond + bonus), .. pack.Reward.Select(reward => new Amount(AssetType.ItemReward, reward, 1))]);
    }

    GiftInfo Describe(Player player, CR8Gift pack) => new()
    {
        id = pack.Id,
        type = pack.Type,
        name = pack.Name,
        desc = pack.Desc,
        label = pack.Label,
        asset = pack.Asset,
        assetClient = pack.AssetClient,
        priority = pack.Priority,
        price = pack.Price,
        percent = pack.Percent,
        rewardRoi = pack.RewardRoi,
        rewardValue = pack.RewardValue,
        param1 = pack.Param1,
        param2 = pack.Param2,
        diamond = pack.Diamond,
        firstGift = pack.FirstGift,
        giftShow = [.. assets.Open(ContentsOf(player, pack))],
        buyType = pack.BuyType,
        BuyLimit = pack.BuyLimit,
        Bought = TimesBought(player, pack),
        invalidTime = (pack.Type == Daily ? EndOfDay(player) : Never).ToUnixTimeSeconds(),
    };
}

/// <summary>The day has ended, and with it the limits of its packs.</summary>
sealed record DailyGiftsRenewed : PlayerEvent;

/// <summary>The player has paid for a pack and holds its goods.</summary>
sealed record PackBought(CR8Gift Pack) : PlayerEvent;

/// <summary>How often the player has bought each pack.</summary>
sealed class GiftHistory
{
    public Dictionary<int, int> Purchases { get; } = [];

    public void Add(int giftId) => Purchases[giftId] = Purchases.GetValueOrDefault(giftId) + 1;
}

static class GiftSection
{
    extension(Player player)
    {
        public GiftHistory GiftHistory => player.Section<GiftHistory>();
    }
}
