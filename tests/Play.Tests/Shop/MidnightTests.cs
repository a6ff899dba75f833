namespace Testing;

public sealed class MidnightTests
{
    const int SecondsBeforeMidnight = 40;

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the computer sleeps until the morning
    public void After_midnight_the_open_gift_centre_has_its_free_supplies_again(bool sleeps) => Play.AtStage(12, game =>
    {
        ReturnBeforeMidnight(game, days: 1);
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Commerce);
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPop>()?.IsShow == true);
        Assert.True(HasDot());

        MonthCardMgr.I.ClaimSupplies(0);
        game.Within(5, () => !HasDot());
        if (sleeps) Platform.Host.SetDate(Platform.Clock.UtcNow.AddHours(8));
        game.Within(sleeps ? 10 : SecondsBeforeMidnight + 10, HasDot);

        static bool HasDot() =>
            PopupManager.I.FindPopup<UIGiftPop>()!.SceneObject.Child("Root/Shop/Tabs/SBarTab/Content").Children[0].Child("Red").Active;
    });

    [Fact]
    public void On_monday_the_open_vip_shop_is_restocked() => Play.AtStage(30, game =>
    {
        const int goods = 1;
        ReturnBeforeMidnight(game, days: DayOfWeek.Saturday - Clock.UtcNow.DayOfWeek + 1);
        game.Grant(Amount.Diamonds(1000));
        VipManager.I.OpenVipStore();
        game.Within(5, () => PopupManager.I.FindPopup<UIVipStore>()?.IsShow == true);

        SubShopMgr.I.NewShopBuyReq(ShopType.SHOP_VIP, goods, 1);
        game.Within(5, () => Bought() == 1);
        game.Within(SecondsBeforeMidnight + 10, () => Bought() == 0);
        Assert.True(PopupManager.I.FindPopup<UIVipStore>()?.IsShow);

        static int Bought() =>
            VipGameData.I.vipStoreDatas.Values.SelectMany(shelf => shelf.storeListDatas).Single(item => item.id == goods).curCount;
    });

    [Fact]
    public void After_midnight_the_open_stamina_refill_has_its_first_price_again() => Play.AtStage(12, game =>
    {
        ReturnBeforeMidnight(game, days: 1);
        game.Player.Refills.Stamina = 2;
        PhysicalPowerMgr.OfferPurchase(Game.Config.MetaConfig.EnergyIteam);
        game.Within(5, () => PhysicalPowerMgr.I.getBuyNum() == 2);

        game.Within(SecondsBeforeMidnight + 10, () => PhysicalPowerMgr.I.getBuyNum() == 0);
    });

    [Fact]
    public void After_midnight_the_open_alliance_shop_gets_new_items_even_if_the_first_answer_is_lost() => Play.AtStage(24, game =>
    {
        ReturnBeforeMidnight(game, days: 1);
        game.JoinAlliance();
        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();
        long end = AllianceShopGameData.I.allianceShopDaliyEndTime;
        game.Script.Drop<NewUnionShopNtf>(times: 1);

        game.Within(SecondsBeforeMidnight + 10, () => AllianceShopGameData.I.allianceShopDaliyEndTime > end);
    });

    /// <summary>Restarts the game shortly before midnight, after the given number of full days.</summary>
    static void ReturnBeforeMidnight(PlayDriver game, int days)
    {
        const int day = 24 * 60 * 60;
        game.Restart(secondsAway: (days + 1) * day - SecondsBeforeMidnight - Clock.UtcNow.TimeOfDay.TotalSeconds);
        game.UntilHud();
    }
}
