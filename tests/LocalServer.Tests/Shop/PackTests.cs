using Cfg;

namespace LocalServer.Tests;

public class PackTests
{
    const int MonthCard = 104001, PermanentCard = 104002, PocketMoney = 121001, Fund = 115001, FirstGift = 2100001, WeeklyPack = 163002,
        MonthlyPack = 164003, LastHero = 106003;

    [Fact]
    public void A_month_card_pays_at_once_and_every_day_and_ends_with_its_bonus()
    {
        var player = AtStage(30);
        Deliver(player, MonthCard);
        double held = Bonus(player, 51004);
        Assert.Equal([15L], Claim(player).Goods.Select(good => good.val));
        player.AssertRefused(new ReceiveMonthCardReq { cardId = 1 }, ErrCodeMonthCardCanNotRec);

        player.Pass(TimeSpan.SecondsPerDay);
        Assert.NotEmpty(Claim(player).Goods);
        Deliver(player, PocketMoney);

        player.Pass(29 * TimeSpan.SecondsPerDay);
        Assert.Contains("PropNtf", player.Names);
        player.AssertRefused(new ReceiveMonthCardReq { cardId = 1 }, ErrCodeMonthCardCanNotRec);
        Assert.Equal(500, held - Bonus(player, 51004));

        static ReceiveMonthCardAck Claim(TestPlayer player) => player.Ask(new ReceiveMonthCardReq { cardId = 1 });
    }

    [Fact]
    public void Renewing_a_month_card_adds_up_both_months()
    {
        var player = AtStage(30);
        Deliver(player, MonthCard);
        player.Pass(10 * TimeSpan.SecondsPerDay);
        Deliver(player, MonthCard);

        player.Pass(49 * TimeSpan.SecondsPerDay);
        player.Ask(new ReceiveMonthCardReq { cardId = 1 });
        player.Pass(2 * TimeSpan.SecondsPerDay);
        player.AssertRefused(new ReceiveMonthCardReq { cardId = 1 }, ErrCodeMonthCardCanNotRec);
    }

    [Fact]
    public void A_card_pays_once_for_each_of_its_days_even_if_bought_late_and_claimed_early()
    {
        var player = AtStage(30);
        player.Pass((player.Player.EndOfDay - player.Player.Now).TotalSeconds - 1);
        Deliver(player, MonthCard);
        Deliver(player, PocketMoney);

        int ofMonth = 0, supplies = 0;
        for (int day = 1; day <= 40; day++)
        {
            if (player.Ask(new ReceiveMonthCardReq { cardId = 1 }).errCode == ErrCodeSuccess)
                ofMonth++;
            if (player.Ask(new ReceieveWeekCardDailyRewardReq { cardId = 1 }).errCode == ErrCodeSuccess)
                supplies++;
            player.Pass(day == 1 ? 1 : TimeSpan.SecondsPerDay);
        }

        Assert.Equal((30, 30), (ofMonth, supplies));
    }

    [Fact]
    public void A_supply_card_lasts_until_all_its_gifts_are_claimed()
    {
        var player = AtStage(30);
        Deliver(player, PocketMoney);

        int gifts = 0;
        for (int visit = 1; visit <= 40; visit++)
        {
            if (player.Ask(new ReceieveWeekCardDailyRewardReq { cardId = 1 }).errCode == ErrCodeSuccess)
                gifts++;
            player.Pass(visit % 3 * TimeSpan.SecondsPerDay + TimeSpan.SecondsPerDay);
        }

        Assert.Equal((30, 30), (gifts, player.Player.Cards.SuppliesTaken[1]));
    }

    [Fact]
    public void The_daily_supplies_are_free_and_the_others_grow_with_the_lasting_card()
    {
        var player = AtStage(30);
        Assert.Equal([3L, 1], Supplies(player, 0).Select(good => good.val));
        player.AssertRefused(new ReceieveWeekCardDailyRewardReq { cardId = 0 }, ErrCodeMonthCardCanNotRec);
        player.AssertRefused(new ReceieveWeekCardDailyRewardReq { cardId = 3 }, ErrCodeMonthCardCanNotRec);

        Deliver(player, PermanentCard);
        foreach (int card in (int[])[1, 2, 3]) Deliver(player, PocketMoney + card - 1);
        Assert.Equal([7L, 3, 33], new[] { 1, 2, 3 }.Select(card => Supplies(player, card).Single().val));
        player.Pass(TimeSpan.SecondsPerDay);
        Assert.Equal([3L, 1], Supplies(player, 0).Select(good => good.val));
        Assert.True(player.Player.Describe().unifyInfo.head.isForeverCard);

        static List<TypIDVal> Supplies(TestPlayer player, int card) =>
            player.Ask(new ReceieveWeekCardDailyRewardReq { cardId = card }).Goods;
    }

    [Fact]
    public void The_fund_pays_each_won_stage_once_and_only_to_its_buyer()
    {
        var player = AtStage(16);
        player.AssertRefused(new RecvGrowthFundReq { fundId = 1 }, ErrCodeConditionFailed);
        Deliver(player, Fund);

        Assert.Equal(40, player.Ask(new RecvGrowthFundReq { fundId = 1 }).diamond);
        player.AssertRefused(new RecvGrowthFundReq { fundId = 1 }, ErrCodeConditionFailed);
        player.AssertRefused(new RecvGrowthFundReq { fundId = 3 }, ErrCodeConditionFailed);
        player.Restart();
        Assert.False(player.Ask(new GrowthFundInfoReq()).rewards[1]);
    }

    [Fact]
    public void Packs_are_listed_from_their_stage_on()
    {
        var player = AtStage(25);
        Assert.DoesNotContain(FirstGift, Offers(player));
        Assert.Null(player.Feature<GiftFeature>().FindForSale(player.Player, FirstGift));

        player.Player.Progress.Stage = 26;
        Assert.Contains(FirstGift, Offers(player));
    }

    [Theory]
    [InlineData(FirstGift, 26, 30)]
    [InlineData(LastHero, 29, 45, 56, 60)]
    public void A_hero_is_sold_until_ten_stages_before_joining_for_free_and_again_afterwards(int pack, params int[] bounds)
    {
        var player = AtStage(25);
        List<int> told = [];
        bool isOffered = false;
        for (int stage = 26; stage <= 60; stage++)
        {
            player.Player.Progress.Stage = stage;
            player.Player.Raise(new StageWon(stage - 1));
            if (player.Received.OfType<GiftsInfoNtf>().LastOrDefault() is { } news)
                isOffered = news.giftsMap.Values.Any(list => list.gifts.Exists(gift => gift.id == pack));
            if (isOffered) told.Add(stage);
            Assert.Equal(isOffered, player.Feature<GiftFeature>().FindForSale(player.Player, pack) != null);
        }

        var expected = bounds.Chunk(2).SelectMany(range => Enumerable.Range(range[0], range[1] - range[0] + 1));
        Assert.Equal(expected, told);
    }

    [Fact]
    public void A_new_era_unlocks_its_packs_at_once()
    {
        const int ofIronAge = 122021;
        var player = AtStage(30);
        player.Player.Progress.Era = 2;
        player.Player.Raise(new EraReached(2));

        Assert.Contains(player.Got<GiftsInfoNtf>().giftsMap.Values.SelectMany(list => list.gifts), gift => gift.id == ofIronAge);
    }

    [Fact]
    public void A_skin_of_the_field_unlocks_with_its_stage()
    {
        var player = AtStage(21);
        player.Player.Raise(new StageWon(20));

        var rule = player.Player.Tables.All<CR8UnlockSkin>().First(row => row.UnlockIdLevle == 20);
        Assert.Contains(player.Got<SkinNtf>().skinInfo, look => look.skinID == rule.UnlockIdID);
    }

    [Fact]
    public void A_vip_pack_can_be_looked_at_before_its_level_and_not_bought()
    {
        const int ofLevel10 = 120010;
        var player = AtStage(30);

        Assert.Contains(ofLevel10, Offers(player));
        Assert.Null(player.Feature<GiftFeature>().FindForSale(player.Player, ofLevel10));
    }

    [Fact]
    public void A_first_purchase_gift_includes_its_hero_and_can_be_bought_once()
    {
        var player = AtStage(30);
        int hero = player.Player.Tables.Get<CR8Gift>(FirstGift).Param1;
        Deliver(player, FirstGift);

        Assert.Contains(player.Player.Heroes.All, owned => owned.cfgId == hero && owned.level == 1);
        Assert.Null(player.Feature<GiftFeature>().FindForSale(player.Player, FirstGift));
    }

    [Theory]
    [InlineData(WeeklyPack)]
    [InlineData(MonthlyPack)]
    public void A_limit_ends_with_its_week_or_month_of_the_calendar(int pack)
    {
        var player = AtStage(30);
        Deliver(player, pack);
        var end = DateTimeOffset.FromUnixTimeSeconds(player.Got<UpdateGiftNtf>().gift.invalidTime);
        Assert.True(pack == WeeklyPack ? end.DayOfWeek == DayOfWeek.Monday : end.Day == 1);

        player.Pass((end - player.Player.Now).TotalSeconds - 1);
        Assert.False(IsForSale());
        player.Pass(1);
        Assert.True(IsForSale());

        bool IsForSale() => player.Feature<GiftFeature>().FindForSale(player.Player, pack) != null;
    }

    [Fact]
    public void A_player_returning_after_midnight_is_told_of_new_offers_and_again_a_night_later()
    {
        var player = AtStage(30);
        player.Send(new GetGiftsInfoReq());

        player.Reconnect(TimeSpan.SecondsPerDay);
        Assert.NotEmpty(player.Got<GiftsInfoNtf>().giftsMap);
        player.Pass(TimeSpan.SecondsPerDay);
        Assert.NotEmpty(player.Got<GiftsInfoNtf>().giftsMap);
    }

    [Fact]
    public void A_chest_costs_its_price_or_its_keys_unless_it_is_free()
    {
        const int wooden = 201, gold = 301;
        var player = AtStage(20);
        player.Feature<AssetFeature>().Pay(player.Player, Amount.Diamonds(player.Player.Assets.Diamonds));
        player.AssertRefused(new ShopBuyReq { cfgId = wooden, count = 1, costType = 1 }, ErrCodeAssetCountGold);
        player.AssertRefused(new ShopBuyReq { cfgId = wooden, count = 1, costType = 2 }, ErrCodeAssetCountItem);
        player.AssertRefused(new ShopBuyReq { cfgId = wooden, count = -1, costType = 1 }, ErrCodeWrongParam);

        Assert.Single(Open(gold, 1));
        player.AssertRefused(new ShopBuyReq { cfgId = gold, count = 1, costType = 2 }, ErrCodeAssetCountItem);
        player.Grant(Amount.Item(1071, 5));
        Assert.NotEmpty(Open(wooden, 5));
        Assert.Equal(0, player.Player.Assets[AssetType.Item, 1071]);

        List<TypIDVal> Open(int chest, int count) => player.Ask(new ShopBuyReq { cfgId = chest, count = count, costType = 2 }).items;
    }

    [Fact]
    public void Chests_contain_what_their_odds_say()
    {
        const int silver = 202, rounds = 100;
        var player = AtStage(20);
        player.Grant(Amount.Item(1072, rounds * 100));
        var drawn = Enumerable.Range(0, rounds)
            .SelectMany(_ => player.Ask(new ShopBuyReq { cfgId = silver, count = 100, costType = 2 }).items)
            .GroupBy(thing => thing.ID).ToDictionary(thing => thing.Key, thing => thing.Sum(one => one.val));

        // Purses of diamonds are opened at once instead of going into the bag.
        long diamonds = 0;
        foreach (var row in player.Player.Tables.All<CR8ProbabilityTipsIcon>().Where(row => row.GroupID == 2))
        {
            int chance = int.Parse(row.DetailPro[..^1]);
            if (player.Player.Tables.Get<CItem>(row.ItemID).CategoryParam!.Effect is [{ Id: CfgConst.DiamondId } purse])
                diamonds += chance * purse.Val;
            else
                Assert.InRange(drawn[row.ItemID], rounds * (chance - 2), rounds * (chance + 2));
        }

        Assert.InRange(drawn[CfgConst.DiamondId], rounds * diamonds * 8 / 10, rounds * diamonds * 12 / 10);
    }

    /// <summary>Cards, VIP and skins are for convenience: owning them all adds at most one per cent to the damage.</summary>
    [Fact]
    public void All_bonuses_for_sale_together_stay_within_their_budget()
    {
        var player = AtStage(60);
        foreach (var pack in player.Player.Tables.All<CR8Gift>().Where(pack => pack.Price > 0))
            player.Feature<GiftFeature>().Deliver(player.Player, pack.Id);
        player.Player.Vip.Points = 1500;

        Assert.InRange(Bonus(player, 51040), 1, 100);
        Assert.InRange(Bonus(player, 51004), 1, 3000);
    }

    [Fact]
    public void The_value_shown_on_a_pack_equals_its_contents_in_the_item_store()
    {
        var tables = TestTables.Shipped();
        foreach (var pack in tables.All<CR8Gift>().Where(pack => pack.RewardValue > 0))
            Assert.Equal((pack.Id, pack.RewardValue), (pack.Id, WorthOf(pack, tables)));
    }

    /// <summary>For the same number of suns, the player could buy diamonds alone.</summary>
    [Fact]
    public void A_pack_contains_at_least_the_diamonds_its_price_buys_and_is_worth_what_it_says()
    {
        const int onlyDiamonds = 1;
        var tables = TestTables.Shipped();
        var packs = tables.All<CR8Gift>();
        var diamonds = packs.Where(pack => pack.Type == onlyDiamonds).ToDictionary(pack => pack.Price, pack => pack.Diamond);
        foreach (var pack in packs.Where(pack => pack.Price > 0 && pack.Reward is not []))
        {
            Assert.True(pack.Diamond >= diamonds[pack.Price], $"{pack.Id} holds {pack.Diamond}");

            // Packs with heroes are left out, since heroes have no price.
            int share = 100 * WorthOf(pack, tables) / diamonds[pack.Price];
            if (pack.RewardRoi > 0 && pack.Kind is not (GiftType.Hero or GiftType.First))
                Assert.Equal((pack.Id, share), (pack.Id, pack.RewardRoi));
        }
    }

    static int WorthOf(CR8Gift pack, TableSet tables) =>
        pack.Diamond + (int)pack.Reward.SelectMany(tables.GoodsOfReward).Sum(good => good.Val * tables.Get<CItem>(good.Id).Value);

    static TestPlayer AtStage(int stage) => TestPlayer.New().Reach(stage);

    static IEnumerable<int> Offers(TestPlayer player) =>
        player.Ask(new GetGiftsInfoReq()).giftsMap.Values.SelectMany(list => list.gifts).Select(gift => gift.id);

    static void Deliver(TestPlayer player, int pack) => player.Feature<GiftFeature>().Deliver(player.Player, pack);

    static double Bonus(TestPlayer player, int property) => player.Feature<PropertyFeature>().Of(player.Player)(property);
}
