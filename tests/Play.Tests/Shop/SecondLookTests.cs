namespace Testing;

/// <summary>Tests the shop's pages after something on them has been bought, claimed or used up.</summary>
public sealed class SecondLookTests
{
    const int PermanentCard = 104002;

    static UIGiftPop Centre => PopupManager.I.FindPopup<UIGiftPop>()!;

    [Fact]
    public void A_page_disappears_with_its_last_pack_and_the_chests_replace_it() => Play.AtStage(36, game =>
    {
        Open(game, ShopTabEnum.Castle);
        Assert.True(GiftTabs.Has(ShopTabEnum.Castle));

        foreach (var pack in GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Skin))
            game.Feature<GiftFeature>().Deliver(game.Player, pack.CfgId);
        game.Within(5, () => !GiftTabs.Has(ShopTabEnum.Castle));
        game.Seconds(1);
        CloseRewardLists(game);
        game.Seconds(2);

        Assert.True(Centre.SceneObject.Child("Root/Shop/Content/Treasure").Active);
        Tour.Add("gift-last-pack-bought");
        var tabs = Centre.SceneObject.Child("Root/Shop/Tabs/SBarTab/Content").Children.Where(tab => tab.Active).ToList();
        Assert.Equal($"{tabs.Count - 1} {tabs.Count - 1}",
            $"{tabs.FindIndex(tab => tab.Get<SkelnTab>().On)} {tabs.FindIndex(tab => tab.Child("On").Active)}");
    }, window: true);

    [Fact]
    public void A_city_skin_leads_to_the_event_that_lends_it() => Play.AtStage(36, game =>
    {
        foreach (int pack in (int[])[118001, 118002, 118003, 118004])
            game.Feature<GiftFeature>().Deliver(game.Player, pack);
        game.Seconds(1);
        CloseRewardLists(game);
        Open(game, ShopTabEnum.Castle);
        Tour.Add("gift-castle-lent");

        game.Click("CitySkyGiftBag/Items/0/Event");

        game.WaitFor<UIActivityMain>();
    }, window: true);

    [Theory]
    [InlineData(ShopTabEnum.GrowthFund, "Content/GrowthFund/Buy")]
    [InlineData(ShopTabEnum.Commerce, "Content/Commerce/List/Content/0/Price/Buy")]
    public void A_manually_bought_pack_is_available_at_once_and_no_longer_shows_a_price(ShopTabEnum page, string button) =>
        Play.AtStage(36, game =>
    {
        game.Player.Suns.TrySpend(-15);
        Open(game, page);
        Tour.Add($"gift-{page}-before");
        game.Click(button);
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.Seconds(4);
        CloseRewardLists(game);

        Tour.Add($"gift-{page}-after");
        Assert.True(GiftTabs.CountDots() > 0);
    }, window: true);

    [Theory]
    [InlineData(ShopTabEnum.FlashSale)]
    [InlineData(ShopTabEnum.Limited)]
    public void A_sold_out_page_says_when_the_next_packs_arrive(ShopTabEnum page) => Play.AtStage(36, game =>
    {
        const string timeLeft = @"^(\dD:)?\d\d:\d\d:\d\d$";
        Open(game, page);
        Assert.False(game.IsShown("SoldOut/Time"));

        foreach (var pack in GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Common))
        {
            for (int bought = 0; bought < pack.GetBuyLimit(); bought++)
                game.Feature<GiftFeature>().Deliver(game.Player, pack.CfgId);
        }

        game.Seconds(1);
        CloseRewardLists(game);

        Tour.Add($"gift-{page}-sold-out");
        game.Resize(1080, 1920);
        game.Seconds(1);
        Assert.Matches(timeLeft, game.Text($"{page}/SoldOut/Time"));

        game.Resize(1920, 1080);
        game.Seconds(1);
        Assert.Matches(timeLeft, game.Text($"{page}/All/0/SoldOut/Time"));
        Assert.False(game.IsShown($"{page}/All/0/List/Content/0"));
    }, window: true);

    [Fact]
    public void An_owned_card_shows_no_price_after_the_daily_claim_and_a_renewed_one_all_its_days() => Play.AtStage(36, game =>
    {
        const int monthCard = 104001;
        foreach (int card in (int[])[PermanentCard, monthCard, monthCard])
            game.Feature<GiftFeature>().Deliver(game.Player, card);
        game.Seconds(1);
        MonthCardMgr.I.GetCardReward(1);
        MonthCardMgr.I.GetCardReward(2);
        game.Seconds(1);
        CloseRewardLists(game);

        Open(game, ShopTabEnum.MonthCard);
        Tour.Add("gift-month-card-renewed");
        Assert.Equal(LocalizationMgr.Format("Gift_monthcard_time_left", 59), Cards()[0].TextDay.Value);

        // A wide screen shows both cards.
        if (!Platform.Screen.IsWide)
            game.Click(Centre.SceneObject.Get<UIGiftMonthCard>("Root/Shop/Content/MonthCard").GoTab.Children[1]);
        game.Seconds(1);
        Tour.Add("gift-lasting-card-owned");
        var lasting = Cards()[^1];
        Assert.False(lasting.BtnReward.Active || lasting.BtnRecharge.Active);
        Assert.True(lasting.GoMark!.IsActiveInScene);

        static UIMonthCardItem[] Cards() => Centre.SceneObject.Child("Root/Shop/Content/MonthCard").AllBelow<UIMonthCardItem>();
    }, window: true);

    [Fact]
    public void A_supply_card_counts_the_days_on_which_it_was_claimed() => Play.AtStage(36, game =>
    {
        game.Feature<GiftFeature>().Deliver(game.Player, 121001);
        game.Seconds(1);
        CloseRewardLists(game);
        Open(game, ShopTabEnum.Commerce);
        Assert.Equal("0/30", Days());

        MonthCardMgr.I.ClaimSupplies(1);
        game.Seconds(1);
        Assert.Equal("1/30", Days());

        static string Days() => Centre.SceneObject.Child("Root/Shop/Content/Commerce").AllBelow<UIGiftCommerceItem>()
            .Single(card => card.GoDailyReward.Active).TextDailyCount.Value;
    });

    [Fact]
    public void A_free_chest_shows_its_price_after_it_has_been_opened() => Play.AtStage(36, game =>
    {
        Open(game, ShopTabEnum.Treasure);
        var chest = Centre.SceneObject.Child("Root/Shop/Content/Treasure/View/Content/Treasure/Grid/NormalCard2");
        Assert.True(IsFree());

        game.Click(chest.Child("Buttom"));
        game.Within(5, () => PopupManager.I.FindPopup<UIDrawCard>()?.Context?.Exposure == true);
        for (int tries = 0; tries < 10 && PopupManager.I.IsOnTop<UIDrawCard>(); tries++)
        {
            game.Seconds(2);
            game.Tap(new(Platform.Screen.Width / 2, 60));
        }

        game.Seconds(1);
        Tour.Add("gift-chest-opened");
        Assert.False(IsFree());

        bool IsFree() =>
            chest.AllBelow<Text>().Any(text => text.SceneObject.IsActiveInScene && text.Value == LocalizationMgr.Get("Shop_Btn_1"));
    }, window: true);

    [Fact]
    public void The_chest_tab_shows_a_red_dot_as_soon_as_a_chest_is_free_again() => Play.AtStage(36, game =>
    {
        const int freeChest = 2, before = 15;
        TreasureMgr.I.GetTreasureUsedByType(freeChest, out int chest, out long id, out _);
        TreasureMgr.I.ShopUsed(chest, id, 1);
        game.Within(5, () => !TreasureMgr.I.IsDrawCardFreeTime());
        game.Restart(secondsAway: (TreasureMgr.I.GetDrawCardFreeTime() - GameTime.Time) / 1000 - before);
        AutoOpenMgr.SkipToday();
        game.UntilHud();
        Open(game, ShopTabEnum.Commerce);
        Assert.False(HasDot());

        game.Within(before + 15, HasDot);

        static bool HasDot()
        {
            var tabs = Centre.SceneObject.Child("Root/Shop/Tabs/SBarTab/Content").Children;
            string name = LocalizationMgr.Get(Cfg.H.TableSet.Current.Get<Cfg.G.CR8GiftLableNew>((int)ShopTabEnum.Treasure).Name);
            return tabs.Single(tab => tab.Active && tab.AllBelow<Text>().Any(text => text.Value == name)).Child("Red").Active;
        }
    });

    [Fact]
    public void The_reward_window_for_diamonds_bought_where_they_were_missing_opens_on_top() => Play.AtStage(30, game =>
    {
        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND);
        game.Within(5, () => PopupManager.I.FindPopup<UIComplementPop>()?.Context?.Exposure == true);

        game.Feature<GiftFeature>().Deliver(game.Player, giftId: 101001);
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        Tour.Add("gift-diamonds-on-top");

        game.Click("Root/Button/Btn");
        game.Within(3, () => !PopupManager.I.IsOnTop<UIGetRewardList>());

        // Only the first purchase gives twice the amount.
        Assert.Equal("x20", game.Text("Item(Clone)/Rewards/Item(Clone)/Count"));
    }, window: true);

    [Fact]
    public void The_vip_shop_is_fully_restocked_when_a_new_week_begins() => Play.AtStage(36, game =>
    {
        const int goods = 1;
        game.Player.VipPurchases.Goods[goods] = 10;
        VipManager.I.OpenVipStore();
        game.Within(5, () => PopupManager.I.FindPopup<UIVipStore>()?.Context?.Exposure == true);
        Assert.Equal(0, Left());
        game.Back();
        game.Seconds(1);

        game.Player.VipPurchases.Goods.Clear();
        VipManager.I.OpenVipStore();
        game.Within(5, () => PopupManager.I.FindPopup<UIVipStore>()?.Context?.Exposure == true);
        Assert.Equal(10, Left());

        static int Left() =>
            VipGameData.I.vipStoreDatas.Values.SelectMany(shelf => shelf.storeListDatas).Single(each => each.id == goods).GetCurLeftCount();
    });

    [Fact]
    public void The_vip_shop_doesnt_open_over_a_window_the_player_has_moved_on_to() => Play.AtStage(36, game =>
    {
        PopupManager.I.ShowLayer<UIVip>();
        game.WaitFor<UIVip>();
        game.Seconds(.5f);
        game.Script.Delay<NewVipShopNtf>(1);
        game.Click("Root/Top/Left/Button");
        game.Back();
        game.Seconds(2);

        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void The_vip_shop_doesnt_offer_an_item_again_that_was_just_sold_out() => Play.AtStage(36, game =>
    {
        const string cheapest = "Items/Grid/0";
        game.Grant([new Amount(AssetType.Vm, ConfigID.VM_Diamond, 1000)]);
        VipManager.I.OpenVipStore();
        game.WaitFor<UIVipStore>();

        game.Script.Delay<NewShopBuyAck>(1.5f);
        game.Click(game.All(cheapest)[0]);
        game.WaitFor<UIBuyItemPop>();
        game.Drag("Root/Slider", by: new(600, 0));
        game.Click("Root/BuyBtn");
        game.Seconds(.5f);
        game.Click(game.All(cheapest)[0]);
        game.Seconds(.5f);

        Assert.Null(PopupManager.I.FindPopup<UIBuyItemPop>());
    });

    [Fact]
    public void Leaving_before_the_vip_gift_arrives_still_shows_its_contents() => Play.AtStage(36, game =>
    {
        game.Script.Delay<VipFreeRewardAck>(1.5f);
        game.Click("VipBtn/Button");
        game.WaitFor<UIVip>();
        game.Click("DailyGift/Button");
        game.Seconds(.5f);
        game.Back();

        game.WaitFor<UIGetRewardList>();
    });

    [Fact]
    public void A_player_viewing_another_vip_level_stays_there_when_the_daily_gift_arrives() => Play.AtStage(36, game =>
    {
        game.Resize(1080, 1920);
        game.Click("VipBtn/Button");
        game.WaitFor<UIVip>();
        game.Script.Delay<VipInfoNtf>(1.5f);
        game.Script.Delay<VipFreeRewardAck>(1.5f);
        game.Click("DailyGift/Button");
        game.Click("Arrow/RightArrow");
        game.Click("SpecificGift/TipBtn");
        game.WaitFor<UIGetRewardList>();
        CloseRewardLists(game);

        Assert.True(PopupManager.I.IsOnTop<UICommonGiftPop>());
        game.Back();
        Assert.Equal("VIP 1 benefits", game.Text("Middle/Title/Text"));
    });

    [Fact]
    public void Vip_packs_show_their_contents_before_their_level_is_reached() => Play.AtStage(36, game =>
    {
        PopupManager.I.ShowLayer<UIVip>(new UIVipData { gotoVipLv = 5 });
        game.WaitFor<UIVip>();
        game.Seconds(1);
        Tour.Add("vip-locked-level");

        game.Click("Buttom/SpecificGift/TipBtn");
        game.WaitFor<UICommonGiftPop>();
        game.Seconds(1);
        Tour.Add("vip-locked-pack");
    }, window: true);

    [Fact]
    public void After_a_purchase_the_open_page_looks_like_a_freshly_opened_one() => Play.AtStage(36, game =>
    {
        List<string> found = [];
        int bought = 0;
        foreach (var page in Enum.GetValues<ShopTabEnum>().Where(GiftTabs.Has).ToArray())
        {
            Open(game, page);
            if (!BuyOne(game, page) || !GiftTabs.Has(page)) continue;

            bought++;
            var open = Look.Of(PageOf(page));
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(1);
            Open(game, page);
            found.AddRange(Look.Compare(open, Look.Of(PageOf(page))).Select(each => $"{page}{each.Line}"));
        }

        Assert.True(found.Count == 0, string.Join('\n', found));
        Assert.True(bought > 3, $"{bought} pages sold something.");
    });

    static SceneObject PageOf(ShopTabEnum page) => Centre.SceneObject.Child($"Root/Shop/Content/{page}");

    /// <summary>Returns false if nothing on the page is sold for suns.</summary>
    static bool BuyOne(PlayDriver game, ShopTabEnum page)
    {
        foreach (var button in game.Controls().Where(node => node.Path.StartsWith(PageOf(page).Path) && node.Name.Contains("Buy"))
            .ToArray())
        {
            const int purseful = 20;
            game.Player.Suns.TrySpend(-purseful);
            game.Click(button);
            game.Seconds(1);
            bool isAsked = PopupManager.I.IsOnTop<StoreSheet>();
            if (isAsked)
            {
                game.Click("Buttons/TakeBtn");
                game.Seconds(4);
            }

            CloseRewardLists(game);
            if (isAsked) return true;
        }

        return false;
    }

    [Fact]
    public void The_vip_page_updates_its_level_after_a_purchase_and_offers_the_new_levels_pack() => Play.AtStage(36, game =>
    {
        VipManager.I.OpenVip();
        game.Within(5, () => PopupManager.I.FindPopup<UIVip>()?.Context?.Exposure == true);
        Assert.False(game.IsShown("SpecificGift/Button"));

        game.Feature<GiftFeature>().Deliver(game.Player, giftId: 101004);
        game.Seconds(1);
        CloseRewardLists(game);
        game.Seconds(1);

        Assert.Equal($"{VipGameData.I.curVipLevel}", game.Text("Right/Title/Level"));
        Assert.True(game.IsShown("SpecificGift/Button"));
    });

    static void Open(PlayDriver game, ShopTabEnum page)
    {
        ShopMgr.I.OpenGiftPanel(page);
        game.WaitFor<UIGiftPop>();
    }

    static void CloseRewardLists(PlayDriver game)
    {
        while (PopupManager.I.IsOnTop<UIGetRewardList>())
        {
            PopupManager.I.ClosePopup<UIGetRewardList>();
            game.Seconds(1);
        }
    }
}
