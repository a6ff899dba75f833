using Cfg.Cm;

namespace Testing;

/// <summary>Chests that players buy or open with keys. The server doesn't know the keys that most of these tests use.</summary>
public sealed class TreasureTests
{
    const int Wooden = 201, Silver = 202, WoodenKey = 1001, SilverKey = 1002;

    static TreasureMgr Treasures => TreasureMgr.I;

    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0, 2, Silver, 2)]
    [InlineData(1500, 2, Wooden, 999)] // the maximum number at once
    public void The_shortcut_is_the_first_chest_that_has_keys(int wooden, int silver, int chest, int count) => WithKeys(wooden, silver, _ =>
    {
        Assert.Equal(count > 0, Treasures.CheckUIMainTreasure(out int cfgId, out long _, out int useCount, out int _));
        Assert.Equal((chest, count), (cfgId, useCount));

        Assert.Equal(wooden + silver + 1, Treasures.GetTreasureUsedCount());
        MessageMgr.Notify(typeof(ShopRecordsNtf), new ShopRecordsNtf { nextFreeTime = GameTime.Time + 1000 });
        Assert.Equal(wooden + silver, Treasures.GetTreasureUsedCount());
    });

    [Fact]
    public void The_main_screen_offers_a_chest_as_long_as_there_is_a_key() => Play.AtStage(12, game =>
    {
        const int key = 1071;
        const string button = "Right_Buttom/ChestBtn";
        var assets = game.Feature<AssetFeature>();
        MessageMgr.Notify(typeof(ShopRecordsNtf), new ShopRecordsNtf { nextFreeTime = GameTime.Time + 1_000_000 });
        for (int time = 0; time < 2; time++)
        {
            assets.Grant(game.Player, Amount.Item(key, 1));
            game.Within(1, () => game.IsShown(button));
            assets.Pay(game.Player, Amount.Item(key, 1));
            game.Within(1, () => !game.IsShown(button));
        }
    });

    [Fact]
    public void Keys_wait_for_their_answer_which_then_offers_the_same_number_again() => WithKeys(6, 0, game =>
    {
        // The server would refuse, and after a refusal the window doesn't offer to repeat the purchase.
        game.Script.Drop<ShopBuyAck>(FaultScript.Always);
        Treasures.ShopUsed(999, 0, 1);
        Treasures.ShopUsed(Wooden, 0, 3);
        Treasures.ShopUsed(Wooden, 0, 1);
        game.Frames(2);
        Assert.Equal([(Wooden, 3, 2)], Sent());

        MessageMgr.Notify(typeof(ShopBuyAck), new ShopBuyAck { items = [new() { typ = "item", ID = 1003, val = 1 }] });
        game.Click("Jump");
        game.Click("AgainBtn");
        game.Frames(3);
        Assert.Equal([(Wooden, 3, 2), (Wooden, 3, 2)], Sent());

        IEnumerable<(int, int, int)> Sent() =>
            game.Recorder.All<ShopBuyReq>().Select(request => (request.cfgId, request.count, request.costType));
    });

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void A_chest_can_only_be_bought_by_a_player_who_can_pay(int lacking, bool isSent) => WithKeys(0, 0, game =>
    {
        long diamonds = PlayerAssetsMgr.I.GetVMCount(Cfg.CfgConst.DiamondId);
        Treasures.ShopBuy(new() { cfgId = Silver, count = 10, vmData = new(Cfg.CfgConst.DiamondId, diamonds + lacking) });
        game.Seconds(1);

        Assert.Equal(isSent ? [(Silver, 10, 1)] : [], game.Recorder.All<ShopBuyReq>().Select(buy => (buy.cfgId, buy.count, buy.costType)));
        Assert.Equal(!isSent, DeepUI.PopupManager.I.AnyPopup);
    });

    [Fact]
    public void A_player_who_turned_off_the_diamond_question_is_led_to_the_packs_at_once() => WithKeys(0, 0, game =>
    {
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.Gold] = true;
        Treasures.ShopBuy(new() { cfgId = Silver, count = 10, vmData = new(Cfg.CfgConst.DiamondId, long.MaxValue) });
        game.WaitFor<UIGiftPop>();
    });

    [Fact]
    public void The_odds_of_a_chest_are_the_rows_of_its_group() => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(
            new CR8ProbabilityTipsType { Id = 1, GroupID = 20, ProbabilityTipsType = 2, TypeName = "Silver" },
            new CR8ProbabilityTipsIcon { Id = 1, GroupID = 2 }, new CR8ProbabilityTipsIcon { Id = 2, GroupID = 20 },
            new CR8ProbabilityTipsTotal { Id = 3, ProbabilityTipsID = 20 }, new CR8ProbabilityTipsTotal { Id = 20, ProbabilityTipsID = 1 },
            new CR8ProbabilityTipsDetail { Id = 4, ProbabilityTipsID = 20 });
        var odds = new TreasureDetailMgr();
        odds.InitData();

        var silver = odds.GetDetailDataByType(TreasureTypeEnum.Silver)!;
        Assert.Equal((2, 3, 4), (silver.Icons.Single().Id, silver.Totals.Single().Id, silver.Details.Single().Id));
        Assert.Null(odds.GetDetailDataByType(TreasureTypeEnum.Wood));
    });

    [Fact]
    public void The_odds_open_on_the_tab_of_their_chest() => Play.AtStage(36, game =>
    {
        foreach (var chest in (TreasureTypeEnum[])[TreasureTypeEnum.Wood, TreasureTypeEnum.Gold, TreasureTypeEnum.Silver])
        {
            TreasureDetailMgr.I.OpenTreasureDetail(chest);
            game.WaitFor<UITreasureDetail>();
            game.Seconds(1);

            var tabs = PopupManager.I.FindPopup<UITreasureDetail>()!.SceneObject.Child("Root/Tabs").Children;
            Assert.Equal([chest], tabs.Index().Where(tab => tab.Item.Get<SkelnTab>().On).Select(tab => (TreasureTypeEnum)(tab.Index + 1)));
            PopupManager.I.ClosePopup<UITreasureDetail>();
            game.Seconds(1);
        }
    });

    static void WithKeys(int wooden, int silver, Action<PlayDriver> test, [CallerMemberName] string name = "") => Play.AtStage(7, game =>
    {
        TableSet.Current = TestTables.Shipped(Chest(Wooden, WoodenKey), Chest(Silver, SilverKey));
        Treasures.InitData();
        game.Grant(Amount.Item(WoodenKey, wooden), Amount.Item(SilverKey, silver));
        game.Seconds(1);
        test(game);
    }, name: name);

    static CR8Shop Chest(int id, int key) =>
        new() { Id = id, Category = 2, MinorCost = new CValTypId_isi { Typ = "item", Id = key, Val = 1 } };
}
