using Cfg;

namespace LocalServer.Tests;

public class VipTests
{
    const int FirstGoods = 1, GoodsOfLevel2 = 21;

    [Fact]
    public void Purchases_raise_the_level_whose_gift_can_be_taken_once()
    {
        var player = TestPlayer.New();
        Assert.Equal((0, false), StateOf(player));
        Assert.NotEmpty(player.Ask<VipFreeRewardAck>(new VipFreeRewardReq()).assets);
        player.IsRefused(new VipFreeRewardReq(), ErrCodeConditionFailed);

        player.Feature<GiftFeature>().Deliver(player.Player, giftId: 101001);

        Assert.Equal((1, false), StateOf(player));
        Assert.Equal(100, player.Feature<PropertyFeature>().Of(player.Player)(51004));
    }

    [Fact]
    public void The_gifts_of_levels_that_were_passed_over_come_with_the_next()
    {
        var player = TestPlayer.New();
        var step = TestPlayer.New();
        long stepwise = 0;
        foreach (var level in player.Player.Tables.All<CVipInfo>().Where(row => row.Level <= 3))
        {
            player.Player.Vip.Points = step.Player.Vip.Points = level.Exp;
            stepwise += Take(step);
        }

        Assert.Equal(stepwise, Take(player));
        player.IsRefused(new VipFreeRewardReq(), ErrCodeConditionFailed);

        static long Take(TestPlayer player) => player.Ask<VipFreeRewardAck>(new VipFreeRewardReq()).assets.Sum(goods => goods.val);
    }

    [Fact]
    public void The_vip_shop_sells_up_to_its_limit_and_anew_on_monday()
    {
        var player = TestPlayer.New();
        player.Feature<AssetFeature>().Grant(player.Player, Amount.Diamonds(1000));

        player.IsRefused(Buy(GoodsOfLevel2, 1), ErrCodeConditionFailed);
        player.IsRefused(Buy(FirstGoods, -1), ErrCodeWrongParam);
        player.IsRefused(Buy(FirstGoods, 11), ErrCodeShopBuyLimitErr);
        Assert.Equal(
            (ErrCodeSuccess, 10), player.Ask<NewShopBuyAck>(Buy(FirstGoods, 10)) is var answer ? (answer.err, answer.itemNum) : default);
        player.IsRefused(Buy(FirstGoods, 1), ErrCodeShopBuyLimitErr);

        player.Send(new GetShopInfoReq { shopType = ShopType.SHOP_VIP });
        var refresh = DateTimeOffset.FromUnixTimeMilliseconds(player.Got<NewVipShopNtf>().refreshTime);
        Assert.Equal(DayOfWeek.Monday, refresh.DayOfWeek);

        player.Pass((refresh - player.Player.Now).TotalSeconds);
        Assert.Equal(ErrCodeSuccess, player.Ask<NewShopBuyAck>(Buy(FirstGoods, 1)).err);
    }

    [Fact]
    public void A_shop_that_nobody_keeps_answers_that_there_is_none() =>
        Assert.Equal(ErrCodeNoShopType, TestPlayer.New().Ask<GetShopInfoAck>(new GetShopInfoReq { shopType = ShopType.SHOP_ERROR }).err);

    static NewShopBuyReq Buy(int goods, int count) => new() { shopType = ShopType.SHOP_VIP, itemId = goods, itemNum = count };

    static (int, bool) StateOf(TestPlayer player) =>
        player.Ask<VipInfoAck>(new VipInfoReq()).info is var info ? (info.level, info.isReward) : default;
}
