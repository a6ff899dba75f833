using Cfg;

namespace LocalServer;

/// <summary>Gift packs: which ones are offered, how often each can be bought, and what it contains.</summary>
sealed class GiftFeature(TableSet tables, AssetFeature assets, HeroFeature heroes)
{
    /// <summary>The <see cref="CR8Gift.BuyType"/> of packs whose limit applies to all purchases ever, not to those in a period.</summary>
    const int LifetimeLimit = 1;

    /// <summary>Values of <see cref="CR8Gift.Duration"/>. Any other value stands for a day.</summary>
    const int Week = 7, Month = 30;

    /// <summary>A hero who joins for free later is only sold if that is at least this many stages away.</summary>
    const int MinStagesAhead = 10;

    static readonly DateTimeOffset noExpiry = new(2100, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public GetGiftsInfoAck List(Player player, GetGiftsInfoReq request)
    {
        player.Schedule(new DailyGiftsRenewed(), player.EndOfDay);
        return new() { giftsMap = Offers(player), boughtGifts = new(player.GiftHistory.Purchases) };
    }

    public void OnRenewed(Player player, DailyGiftsRenewed _)
    {
        if (player.Session != null) Renew(player);
    }

    /// <summary>The day may have ended while the player was disconnected. If so, the end of the new day isn't scheduled yet.</summary>
    public void OnReconnected(Player player, Reconnected _) => Renew(player);

    /// <summary>Which packs are offered depends on the stage.</summary>
    public void OnStageWon(Player player, StageWon won)
    {
        if (tables.All<CR8Gift>().Any(pack => IsUnlocked(pack) || IsAffectedByFreeHero(pack))) Notify(player);

        bool IsUnlocked(CR8Gift pack) => pack.Filters.Exists(condition => condition.Typ == "stage" && condition.Val == won.Stage);

        bool IsAffectedByFreeHero(CR8Gift pack) => SellsFreeHero(pack, won.Stage) != SellsFreeHero(pack, won.Stage + 1);
    }

    public void OnEraReached(Player player, EraReached _) => Notify(player);

    /// <summary>The pack of a supply card shows how many gifts were taken.</summary>
    public void OnSuppliesTaken(Player player, SuppliesTaken _) => Notify(player);

    /// <summary>Returns the pack if the player can buy it now; otherwise null.</summary>
    public CR8Gift? FindForSale(Player player, int giftId)
    {
        if (tables.Find<CR8Gift>(giftId) is not { Price: > 0 } pack) return null;

        bool isOffered = IsOpen(player, pack) && !SellsFreeHero(player, pack);
        bool isLeft = pack.BuyLimit == 0 || TimesBought(player, pack) < pack.BuyLimit;
        return isOffered && isLeft ? pack : null;
    }

    /// <summary>Delivers a pack that was paid for, even if it is no longer offered.</summary>
    public void Deliver(Player player, int giftId)
    {
        var pack = tables.Get<CR8Gift>(giftId);
        int diamonds = DiamondsOf(player, pack);
        heroes.GrantGifts(player, ContentsOf(player, pack));

        player.GiftHistory.Add(giftId);
        if (PeriodOf(player, pack).Kind == Period.DayKind)
            player.BoughtToday.Gifts.Increase(giftId);
        else
            player.GiftHistory.Periods[giftId] = new(PeriodOf(player, pack).Number, TimesBought(player, pack) + 1);

        player.Raise(new PackBought(pack, diamonds));
        player.Send(new UpdateGiftNtf { gift = Describe(player, pack) });
    }

    static Period PeriodOf(Player player, CR8Gift pack) => pack.Duration switch
    {
        Week => Period.Weekly(player),
        Month => Period.Monthly(player),
        _ => Period.Daily(player),
    };

    static long EndOf(Player player, CR8Gift pack) =>
        pack.BuyType == LifetimeLimit || pack.BuyLimit == 0 ? noExpiry.ToUnixTimeMilliseconds() : PeriodOf(player, pack).End;

    static int TimesBought(Player player, CR8Gift pack)
    {
        var history = player.GiftHistory;
        if (pack.BuyType == LifetimeLimit) return history.Purchases.GetValueOrDefault(pack.Id);
        if (PeriodOf(player, pack).Kind == Period.DayKind) return player.BoughtToday.Gifts.GetValueOrDefault(pack.Id);

        var last = history.Periods.GetValueOrDefault(pack.Id);
        return last?.Period == PeriodOf(player, pack).Number ? last.Count : 0;
    }

    bool IsOpen(Player player, CR8Gift pack) => pack.Filters.TrueForAll(condition => condition.Typ switch
    {
        "stage" => player.Progress.Stage > condition.Val,
        "era" => player.Progress.Era >= condition.Val,
        "vip" => tables.VipLevel(player.Vip.Points)?.Level >= condition.Val,
        var kind => throw new InvalidOperationException($"Pack {pack.Id} has an unknown kind of condition: {kind}"),
    });

    bool SellsFreeHero(Player player, CR8Gift pack) =>
        TimesBought(player, pack) == 0 && SellsFreeHero(pack, player.Progress.Stage);

    /// <summary>
    /// Whether the pack contains a hero who joins for free at this stage or soon after it. Once the hero has joined, this is only true for
    /// first gifts.
    /// </summary>
    bool SellsFreeHero(CR8Gift pack, int stage)
    {
        if (!pack.ContainsHero) return false;
        if (tables.All<CLevel>().FirstOrDefault(row => row.UnlockMercenary == pack.Param1) is not { Id: var joins }) return false;

        return stage > joins ? pack.Kind == GiftType.First : joins - stage < MinStagesAhead;
    }

    void Renew(Player player)
    {
        Notify(player);
        player.Schedule(new DailyGiftsRenewed(), player.EndOfDay);
    }

    void Notify(Player player) => player.Send(new GiftsInfoNtf { giftsMap = Offers(player) });

    /// <summary>Returns the packs to show, by type. VIP packs are shown before they can be bought.</summary>
    Dictionary<int, GiftList> Offers(Player player) => tables.All<CR8Gift>()
        .Where(pack => pack.Kind == GiftType.Vip || IsOpen(player, pack))
        .Where(pack => !SellsFreeHero(player, pack))
        .GroupBy(pack => pack.Type)
        .ToDictionary(kind => kind.Key, kind => new GiftList { gifts = [.. kind.Select(pack => Describe(player, pack))] });

    /// <summary>Returns how many diamonds the pack contains now, including the extra ones for the first purchase.</summary>
    static int DiamondsOf(Player player, CR8Gift pack) =>
        pack.Diamond + (player.GiftHistory.Purchases.ContainsKey(pack.Id) ? 0 : pack.FirstGift);

    /// <summary>Returns everything in the pack, including the hero if it has one.</summary>
    List<Amount> ContentsOf(Player player, CR8Gift pack) => Amount.Sum(
    [
        Amount.Hero(pack.Param1, pack.ContainsHero ? 1 : 0),
        Amount.Diamonds(DiamondsOf(player, pack)),
        .. pack.Reward.Select(reward => new Amount(AssetType.ItemReward, reward, 1)),
    ]);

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
        invalidTime = EndOf(player, pack) / 1000,
        cyBought = pack.Kind == GiftType.Supplies ? player.Cards.SuppliesTaken.GetValueOrDefault(pack.Param1) : 0,
    };
}

/// <summary>The types of packs that matter to the server. The client has more.</summary>
enum GiftType { MonthCard = 4, Hero = 6, First = 12, Fund = 15, Skin = 18, Vip = 20, Supplies = 21, Era = 22 }

/// <summary>The day has ended, and packs with a daily limit can be bought again.</summary>
sealed record DailyGiftsRenewed : PlayerEvent;

/// <summary>The player has paid for a pack, and has received its contents.</summary>
sealed record PackBought(CR8Gift Pack, int Diamonds) : PlayerEvent;

/// <summary>How often the player has bought each pack.</summary>
sealed class GiftHistory
{
    public Dictionary<int, int> Purchases { get; } = [];

    /// <summary>The latest purchases of packs with a weekly or monthly limit.</summary>
    public Dictionary<int, PeriodPurchases> Periods { get; } = [];

    public void Add(int giftId) => Purchases.Increase(giftId);
}

/// <param name="Period">The <see cref="LocalServer.Period.Number"/> of the week or month.</param>
sealed record PeriodPurchases(long Period, int Count);

static class GiftSection
{
    extension(Player player)
    {
        public GiftHistory GiftHistory => player.Section<GiftHistory>();
    }

    extension(CR8Gift pack)
    {
        public GiftType Kind => (GiftType)pack.Type;

        /// <summary>Whether the pack contains the hero given by its first parameter.</summary>
        public bool ContainsHero => pack.Kind is GiftType.First or GiftType.Hero;
    }
}
