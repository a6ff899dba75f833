using Cfg;

namespace LocalServer.Tests;

public class ItemStoreTests
{
    const int SpeedUp = 2, HourOfGold = 4, Gold = 22, HourOfGoldItem = 1041, ChoiceBox = 1061;

    [Fact]
    public void A_purchase_is_charged_counted_and_available_again_the_next_day()
    {
        var player = WithDiamonds(200);
        Assert.Equal((ErrCodeSuccess, 1), Buy(player, HourOfGold, 1));
        Assert.Equal((190L, 1L), (player.Player.Assets.Diamonds, player.Player.Assets[AssetType.Item, HourOfGoldItem]));

        player.Restart();
        Assert.Equal((ErrCodeShopBuyLimitErr, 1), Buy(player, HourOfGold, 1));

        player.Pass(TimeSpan.SecondsPerDay);
        Assert.Equal(0, player.Ask(new ItemStoreReq()).items.Single(offer => offer.cfgID == HourOfGold).times);
        Assert.Equal((ErrCodeSuccess, 1), Buy(player, HourOfGold, 1));
    }

    [Theory]
    [InlineData(999, 1, ErrCodeShopBuyItemNoExist)]
    [InlineData(SpeedUp, 0, ErrCodeWrongParam)]
    [InlineData(SpeedUp, -3, ErrCodeWrongParam)]
    [InlineData(SpeedUp, int.MaxValue, ErrCodeShopBuyLimitErr)]
    [InlineData(SpeedUp, 2, ErrCodeAssetCountGold)]
    public void A_refused_purchase_changes_nothing(int entry, int count, ErrCode expected)
    {
        var player = WithDiamonds(19);
        player.Send(new ItemStoreReq());

        player.AssertRefused(new ItemStoreBuyReq { cfgID = entry, count = count }, expected);
    }

    [Fact]
    public void The_highest_vip_level_can_buy_four_more_arena_tickets_a_day()
    {
        const int tickets = 24;
        var player = WithDiamonds(1000);
        Assert.Equal((ErrCodeShopBuyLimitErr, 0), Buy(player, tickets, 4));

        player.Player.Vip.Points = int.MaxValue;
        Assert.Equal((ErrCodeSuccess, 7), Buy(player, tickets, 7));
        Assert.Equal((ErrCodeShopBuyLimitErr, 7), Buy(player, tickets, 1));
    }

    [Fact]
    public void Gold_bought_for_diamonds_is_limited_to_a_quarter_of_a_stages_loot_a_day()
    {
        var player = WithDiamonds(100_000);
        player.Player.Progress.Stage = 35;
        long quarter = player.Player.Tables.LootOfStage(35, CfgConst.GoldId) / 4;
        long before = player.Player.Assets.Gold;

        Assert.Equal(ErrCodeSuccess, Buy(player, Gold, (int)(quarter / 50)).Item1);
        Assert.Equal(ErrCodeAssetMaxGet, Buy(player, Gold, 1).Item1);
        Assert.Equal(ErrCodeAssetMaxGet, player.Ask(new ItemBuyResourceReq { cfgID = 1, count = 50 }).errCode);
        Assert.Equal(quarter / 50 * 50, player.Player.Assets.Gold - before);
    }

    [Fact]
    public void The_store_list_shows_how_much_gold_can_still_be_bought_today()
    {
        const int limit = 9999;
        var player = WithDiamonds(100_000);
        player.Player.Progress.Stage = 35;
        long most = player.Player.Tables.MaxForSale(35, CfgConst.GoldId);
        Assert.Equal(most / 50, Left());

        Assert.Equal(ErrCodeSuccess, player.Ask(new ItemBuyResourceReq { cfgID = 1, count = 120 }).errCode);
        Assert.Equal((most - 120) / 50, Left());
        Assert.Equal((ErrCodeSuccess, limit), Buy(player, Gold, (int)Left()));

        long Left() => limit - player.Ask(new ItemStoreReq()).items.Single(offer => offer.cfgID == Gold).times;
    }

    [Fact]
    public void An_hour_of_income_equals_one_hour_of_the_idle_reward()
    {
        var player = TestPlayer.New();
        player.Player.Progress.Stage = 20;
        player.Grant(Amount.Item(HourOfGoldItem, 2));
        player.Send(new AutoCollectInfoReq());
        player.Pass(3600);
        long gathered = player.Ask(new AutoCollectOpenReq()).awards.First(award => award.ID == CfgConst.GoldId).val;
        long before = player.Player.Assets.Gold;

        player.Send(new UseItemReq { items = [new() { CfgID = HourOfGoldItem, count = 2 }] });

        Assert.InRange(player.Player.Assets.Gold - before, 2 * gathered, 2 * gathered + 1);
    }

    [Fact]
    public void A_choice_opens_the_requested_number_of_boxes_but_never_more_than_owned()
    {
        var player = TestPlayer.New();
        player.Grant(Amount.Item(ChoiceBox, 3));

        player.AssertRefused(new FreeChoiceBoxChooseReq { cfgID = 1, num = 4 }, ErrCodeAssetCountItem);
        player.AssertRefused(new FreeChoiceBoxChooseReq { cfgID = 1, num = -1 }, ErrCodeUseItemCountErr);
        player.Send(new FreeChoiceBoxChooseReq { cfgID = 1, num = 2 });

        Assert.Equal((1L, 2L), (player.Player.Assets[AssetType.Item, ChoiceBox], player.Player.Assets[AssetType.Item, HourOfGoldItem]));
    }

    static TestPlayer WithDiamonds(int count)
    {
        var player = TestPlayer.New().Reach(7);
        player.Feature<AssetFeature>().Pay(player.Player, Amount.Diamonds(player.Player.Assets.Diamonds));
        player.Grant(Amount.Diamonds(count));
        return player;
    }

    static (ErrCode, int) Buy(TestPlayer player, int entry, int count)
    {
        var answer = player.Ask(new ItemStoreBuyReq { cfgID = entry, count = count });
        return (answer.errCode, answer.count);
    }
}
