namespace Testing;

/// <summary>Tests the gift centre and the store's purchase sheet with the real server.</summary>
public sealed class GiftTests
{
    const string FirstBuy = "Content/Diamond/List/Content/0/Buy";

    [Fact]
    public void Diamonds_are_granted_once_when_accepted_and_not_when_declined() => WithShop(game =>
    {
        long before = game.Player.Assets.Diamonds;
        Tour.Add("gift-diamonds");
        game.Click(FirstBuy);
        game.WaitFor<StoreSheet>();
        game.Seconds(1);
        Tour.Add("store-sheet");
        game.Back();
        game.Seconds(2);
        Assert.Equal((before, 5), (game.Player.Assets.Diamonds, game.Player.Suns.Left));

        game.Click(FirstBuy);
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        Tour.Add("gift-bought");
        Assert.Equal((before + 40, 4), (game.Player.Assets.Diamonds, game.Player.Suns.Left));
        Assert.Empty(game.Player.StorePurchases.Unconsumed);
        Assert.True(GiftMgr.I.CheckPay());
    }, window: true);

    [Fact]
    public void Buying_a_pack_on_a_stalled_connection_explains_the_delay_and_charges_once() => WithShop(game =>
    {
        const string take = "Buttons/TakeBtn";
        game.Click(FirstBuy);
        game.WaitFor<StoreSheet>();
        game.Script.Lateness = 12;
        game.Script.DelayWeb("/plorn/Pay/store/buy", seconds: 12, FaultScript.Always);

        game.Click(take);
        game.Seconds(1);
        game.Tap(game.PositionOf(take));
        Assert.Equal(LocalizationMgr.Get("pay_tip_6"), game.Toast);

        game.Within(9, () => game.Toast == LocalizationMgr.Get("MENU_server_silent_desc"));
        game.Within(60, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);
        Assert.Equal(4, game.Player.Suns.Left);
    });

    [Fact]
    public void A_player_with_too_few_suns_is_told_when_there_are_enough_and_can_buy_then() => WithShop(game =>
    {
        const string wait = "StoreSheet(Clone)/Root/Wait", take = "Buttons/TakeBtn";
        game.Click("Content/Diamond/List/Content/3/Buy");
        game.Within(5, () => game.IsShown(wait));
        game.Seconds(1);
        Tour.Add("store-sheet-too-few");
        Assert.Matches("in .* (minutes|hours)", game.Text(wait));
        Assert.False(game.IsShown(take));

        game.Player.Suns.TrySpend(-5);
        game.Player.Raise(new DailyGiftsRenewed());
        game.Click(take);
        game.Within(5, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);
        Assert.Equal(0, game.Player.Suns.Left);
        game.Within(3, () => game.Text("Suns/Count") == "0");
    }, window: true);

    [Fact]
    public void A_price_is_shown_as_its_store_writes_it() => WithShop(game =>
    {
        Assert.Equal("☀1", game.Text($"{FirstBuy}/Text"));
        game.Script.ReplaceWeb("/plorn/Pay/store/products", WebAnswer.Json(new
        {
            code = 0,
            products = new[] { new { product_id = "1", price = "€0.99", currency = "EUR" } },
        }));
        LPay.I.DoInitSDK();

        game.Within(3, () => GiftItemData.PriceOf("1") == "€0.99");
        Assert.Equal(("€1.98", "☀4"), (OriginalPrice(1), OriginalPrice(2)));

        static string OriginalPrice(int product) => new GiftItemData(new() { price = product, percent = 200 }).GetPercentPrice();
    });

    [Theory]
    [InlineData("clientorder/create", false)]
    [InlineData("store/offer", false)]
    [InlineData("store/buy", true)]
    [InlineData("store/consume", true)]
    [InlineData("order/confirm", true)]
    [InlineData("order/payment/state/upload", true)]
    public void If_the_game_ends_during_a_purchase_it_is_delivered_once_or_not_charged(string step, bool isPaid) => WithShop(game =>
    {
        long before = game.Player.Assets.Diamonds;
        game.Script.DelayWeb($"/plorn/Pay/{step}", seconds: 9999);
        game.Click(FirstBuy);
        game.Seconds(2);
        if (isPaid) game.Click("Buttons/TakeBtn");
        game.Seconds(2);

        game.Restart();
        game.Seconds(3);
        AssertState();
        game.Restart();
        game.Seconds(20);
        AssertState();

        void AssertState() =>
            Assert.Equal(isPaid ? (before + 40, 4) : (before, 5), (game.Player.Assets.Diamonds, game.Player.Suns.Left));
    });

    [Fact]
    public void A_payment_whose_answer_is_lost_is_recovered_and_not_repeated() => WithShop(game =>
    {
        long before = game.Player.Assets.Diamonds;
        game.Script.ReplaceWeb("/plorn/Pay/store/buy", new WebAnswer(500));
        game.Click(FirstBuy);
        game.Seconds(2);
        game.Click("Buttons/TakeBtn");
        game.Within(10, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);

        Assert.Equal((before + 40, 4), (game.Player.Assets.Diamonds, game.Player.Suns.Left));
    });

    [Fact]
    public void A_paid_purchase_is_delivered_even_if_it_cant_be_recorded_on_disk() => WithShop(game =>
    {
        long before = game.Player.Assets.Diamonds;
        Directory.CreateDirectory(Plorn.Utils.GlobalUtil.sGplayCompletePaymentPath);
        game.Click(FirstBuy);
        game.Seconds(2);
        game.Click("Buttons/TakeBtn");
        game.Within(10, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);

        Assert.Equal((before + 40, 4), (game.Player.Assets.Diamonds, game.Player.Suns.Left));
        Assert.Empty(game.Player.StorePurchases.Unconsumed);
        Assert.Contains(Stage.TakeErrors(), error => error.Contains("SaveCompletePayment"));
    });

    [Fact]
    public void A_purchase_whose_notice_is_lost_completes_after_the_reconnect() => WithShop(game =>
    {
        game.Script.Drop<cspb.IAPNtf>();
        game.Click(FirstBuy);
        game.Within(5, () => PopupManager.I.FindPopup<StoreSheet>()?.Context?.Exposure == true);
        game.Click("Buttons/TakeBtn");
        game.Seconds(3);
        Assert.True(LPay.I.buyState);

        game.ResumeWithoutConnection();
        game.Within(10, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);
        Assert.False(LPay.I.buyState);
    });

    [Fact]
    public void A_pack_delivered_while_disconnected_counts_as_bought() => WithShop(game =>
    {
        var pack = GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Base)[0];
        Assert.False(GiftGameData.I.CheckIsBuyHistory(pack.CfgId));

        game.ResumeWithoutConnection(meanwhile: () => game.Feature<GiftFeature>().Deliver(game.Player, pack.CfgId));

        game.Within(5, () => GiftGameData.I.CheckIsBuyHistory(pack.CfgId));
    });

    [Fact]
    public void A_swipe_turns_to_the_next_pack_of_the_sale_and_a_purchase_to_the_one_behind_it() => Play.AtStage(36, game =>
    {
        const string pages = "Content/FlashSale/Pages", name = pages + "/0/Items/0/Name/Text";
        var packs = GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Common).FindAll(gift => gift.Group == 161);
        game.Resize(1080, 1920);
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.FlashSale);
        game.Within(5, () => game.IsShown(name));
        Assert.Equal(packs[0].GetName(), game.Text(name));

        game.Drag(pages, new Vector2(-300, 0));
        Assert.Equal(packs[1].GetName(), game.Text(name));

        for (int bought = 0; bought < packs[1].GetBuyLimit(); bought++)
            game.Feature<GiftFeature>().Deliver(game.Player, packs[1].CfgId);
        game.Within(3, () => game.Text(name) == packs[2].GetName());
    });

    [Fact]
    public void The_window_of_a_pack_is_closed_once_the_player_has_seen_its_contents() => WithShop(game =>
    {
        var pack = GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Base)[0];
        CommonGiftMgr.I.OpenCommonGiftDetail(pack, btnOpen: true);
        game.WaitFor<UICommonGiftPop>();
        game.Click("UIShopGiftBagPop(Clone)/Root/Button");
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(2);

        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(2);
        Assert.Null(PopupManager.I.FindPopup<UICommonGiftPop>());
        Assert.True(game.IsShown(FirstBuy));
    });

    [Fact]
    public void A_purchased_offer_is_replaced_by_the_next() => Play.AtStage(36, game =>
    {
        const int monthCard = 104001, packageOfCard = 1002, packageBehind = 1004;
        int offered = PopGiftMgr.FindOffers().Count;
        var next = PopGiftMgr.FindOffers().Find(offer => offer.Package.Id == packageBehind).Gift;
        PopupManager.I.ShowPanel<UIGiftPopupPop>(new UIGiftPopupData { PopId = packageOfCard });
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPopupPop>()?.Context?.Exposure == true);
        Assert.Equal(offered, Dots());

        game.Feature<GiftFeature>().Deliver(game.Player, monthCard);
        game.Within(5, () => PopupManager.I.FindPopup<UIGetRewardList>()?.Context?.Exposure == true);
        game.Back();
        game.Within(5, () => Dots() == offered - 1);
        Assert.Equal(next.GetName(), game.Text("Content/Pack/Pack/Name/Text"));

        static int Dots() => PopupManager.I.FindPopup<UIGiftPopupPop>()!.SceneObject.Child("Root/Tabs").Children.Count(dot => dot.Active);
    });

    [Fact]
    public void The_window_of_first_purchase_gifts_closes_with_the_last_one() => Play.AtStage(36, game =>
    {
        PopupManager.I.ShowPanel<UIIceBreak>();
        game.Within(5, () => PopupManager.I.FindPopup<UIIceBreak>()?.Context?.Exposure == true);
        var last = GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Icebreaking).Single(gift => !gift.IsSoldOut);
        Assert.Equal(last.GetName(), game.Text("Content/First/Pages/Content/0/Name/Text"));
        game.Seconds(1);
        Tour.Add("first-gifts-alone");

        game.Feature<GiftFeature>().Deliver(game.Player, last.CfgId);
        game.Within(5, () => !PopupManager.I.FindPopupFromPool<UIIceBreak>()!.Showed);
    }, window: true);

    [Fact]
    public void Buying_one_of_the_first_purchase_gifts_moves_on_to_the_next_and_not_back() => Play.AtStage(26, game =>
    {
        const string page = "Content/First", name = $"{page}/Pages/Content/0/Name/Text";
        game.Player.Suns.TrySpend(-1000);
        PopupManager.I.ShowPanel<UIIceBreak>();
        game.Within(5, () => PopupManager.I.FindPopup<UIIceBreak>()?.Context?.Exposure == true);
        var gifts = GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Icebreaking);
        Assert.Equal([false, false, false], gifts.Select(gift => gift.IsSoldOut));
        game.Seconds(1);

        game.Click($"{page}/Tabs/1");
        Assert.Equal(gifts[1].GetName(), game.Text(name));
        game.Click($"{page}/Pages/Content/0/Buy");
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIChapterAwardPopHero>();
        game.Seconds(3);
        game.TapTopEdge();
        game.WaitFor<UIGetRewardList>();
        game.Back();
        game.Within(5, () => PopupManager.I.FindPopup<UIIceBreak>()?.Context?.Exposure == true);
        Assert.Equal(gifts[2].GetName(), game.Text(name));
    }, window: true);

    [Fact]
    public void A_swipe_shows_the_other_card() => Play.AtStage(36, game =>
    {
        const string name = "Cards/Pages/0/Name/Text";
        MonthCardMgr.I.OpenMonthCardPop(MonthCardEnum.Common);
        game.Within(5, () => PopupManager.I.FindPopup<UIMonthCard>()?.Context?.Exposure == true);
        string common = game.Text(name);

        game.Drag("Root/Cards", new Vector2(-300, 0));
        Assert.NotEqual(common, game.Text(name));

        game.Drag("Root/Cards", new Vector2(300, 0));
        Assert.Equal(common, game.Text(name));
    });

    [Fact]
    public void The_cards_opened_on_their_own_have_no_tabs_until_the_whole_gift_centre_opens() => Play.AtStage(36, game =>
    {
        const string tabs = "Root/Shop/Tabs";
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard, isSingle: true);
        game.WaitFor<UIGiftPop>();
        game.Seconds(1);
        Tour.Add("gift-cards-alone");
        Assert.False(game.IsShown(tabs));

        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond);
        game.Within(3, () => game.IsShown(tabs) && game.IsShown(FirstBuy));
    }, window: true);

    [Fact]
    public void Tour_of_the_daily_packs() => WithShop(game =>
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.DailyGift);
        game.Seconds(1);
        Tour.Add("gift-daily");
    }, window: true);

    static void WithShop(Action<PlayDriver> test, bool window = false, [CallerMemberName] string name = "") => Play.AtStage(8, game =>
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond);
        game.Within(5, () => game.IsShown(FirstBuy));
        game.Seconds(1);
        test(game);
    }, window, name: name);
}
