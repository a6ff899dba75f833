namespace UI;

/// <summary>A kind of page of the gift centre.</summary>
public sealed record GiftTab(ShopModuleEnum Module)
{
    /// <summary>Whether the page has a tab.</summary>
    public Func<bool> IsOffered { get; init; } = () => true;

    /// <summary>The number in the red dot, for example of rewards to claim or of new packs.</summary>
    public Func<int> CountDots { get; init; } = () => 0;

    /// <summary>Whether the red dot shows the number.</summary>
    public bool ShowsCount { get; init; }

    /// <summary>Called when the player opens the page.</summary>
    public Action? OnSeen { get; init; }
}

/// <summary>The pages that the gift centre currently has for the player, and the numbers in their red dots.</summary>
public static class GiftTabs
{
    /// <summary>Row of <see cref="CR8Common"/> that lists the tabs of the flash sale.</summary>
    public const int FlashSaleRow = 2;

    /// <summary>
    /// To add a page, add a line here, in <c>UIGiftPop.creators</c> and in <c>GiftMgr.pages</c>, a node in UIGift.xml, and a row of
    /// <see cref="CR8GiftLableNew"/>.
    /// </summary>
    public static readonly Dictionary<ShopTabEnum, GiftTab> Kinds = new()
    {
        [ShopTabEnum.Commerce] = new(ShopModuleEnum.Commerce)
        {
            CountDots = () => CH<CR8Supply>.RawList().Count(row => MonthCardMgr.I.CanClaim(MonthCardMgr.KindOfSupplies(row.Id))),
        },
        [ShopTabEnum.Diamond] = new(ShopModuleEnum.Diamond),
        [ShopTabEnum.DailyGift] = new(ShopModuleEnum.DailyGift),
        [ShopTabEnum.MonthCard] = new(ShopModuleEnum.MonthCard)
        {
            IsOffered = () => Has(GiftTypeEnum.MonthCard),
            CountDots = () => new[] { MonthCardEnum.Common, MonthCardEnum.Forever }.Count(MonthCardMgr.I.CanClaim),
        },
        [ShopTabEnum.FlashSale] = Packs(ShopModuleEnum.FlashSale, () => IsFlashSaleOpen, () => FlashSaleMgr.I),
        [ShopTabEnum.Limited] = Packs(ShopModuleEnum.Limited, () => Has(GiftTypeEnum.Common), () => LimitedGiftMgr.I),
        [ShopTabEnum.Recharge] = new(ShopModuleEnum.Recharge) { IsOffered = () => Has(GiftTypeEnum.Diamond) },
        [ShopTabEnum.GrowthFund] = new(ShopModuleEnum.GrowthFund)
        {
            IsOffered = () => GrouthFundMgr.I.IsInvalidFund(),
            CountDots = () => GrouthFundMgr.I.CheckRedNotify(out int count) ? count : 0,
            ShowsCount = true,
            OnSeen = () => GrouthFundMgr.I.SyncRedInfo(),
        },
        [ShopTabEnum.IceBreak] = Packs(ShopModuleEnum.Icebreaking,
            () => IcebreakingMgr.I.CheckHasIceGift() || HeroGiftMgr.I.CheckHeroGift(), () => IcebreakingMgr.I, () => HeroGiftMgr.I),
        [ShopTabEnum.Castle] = Packs(ShopModuleEnum.Castle, () => !ShopSceneMgr.I.IsBuyAllSceneGift(), () => CastleGiftMgr.I),
        [ShopTabEnum.SceneGift] = Packs(ShopModuleEnum.SceneGift, () => !ShopSceneMgr.I.IsBuyAllSceneGift(), () => ShopSceneMgr.I),
        [ShopTabEnum.CommonGift] =
            Packs(ShopModuleEnum.CommonGift, () => CommonGiftMgr.I.GetCommonTabIsShow(), () => CommonGiftMgr.I),
        [ShopTabEnum.AdShop] = new(ShopModuleEnum.AdShop) { IsOffered = () => AdShopGameData.I.AreAdsEnabled },
        [ShopTabEnum.Treasure] = new(ShopModuleEnum.TreasureBox)
        {
            CountDots = () => TreasureMgr.I.GetTreasureUsedCount(),
            ShowsCount = true,
        },
    };

    /// <summary>The tabs in their order. The first row of the table isn't a tab.</summary>
    public static IEnumerable<CR8GiftLableNew> Rows =>
        CH<CR8GiftLableNew>.RawList().Skip(1).Where(row => row.Internal != 0 && IsOffered((ShopTabEnum)row.Id));

    static bool IsOffered(ShopTabEnum tab) => Kinds.TryGetValue(tab, out var kind) && kind.IsOffered();

    /// <summary>The flash sale opens later than the other packs of its kind.</summary>
    static bool IsFlashSaleOpen => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Common).Exists(FlashSaleMgr.Shows);

    public static bool Has(ShopTabEnum tab) => Rows.Any(row => row.Id == (int)tab);

    /// <summary>Sum of the numbers in the red dots of all pages.</summary>
    public static int CountDots() => Rows.Sum(row => Kinds[(ShopTabEnum)row.Id].CountDots());

    static bool Has(GiftTypeEnum kind) => GiftGameData.I.GetPeriodGiftDats(kind) is not [];

    /// <summary>A page whose red dot shows the packs that are new to the player.</summary>
    /// <param name="counters">The counters for these packs.</param>
    static GiftTab Packs(ShopModuleEnum module, Func<bool> isOffered, params Func<IGiftCounter>[] counters) => new(module)
    {
        IsOffered = isOffered,
        CountDots = () => counters.Sum(counter => counter().CheckRedNotify(out int count) ? count : 0),
        OnSeen = () =>
        {
            foreach (var counter in counters) counter().SyncRedInfo(isAdd: false);
        },
    };
}
