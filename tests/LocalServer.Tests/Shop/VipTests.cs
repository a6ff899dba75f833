/*
 * Checks the VIP level, its daily gift and the weekly VIP shop. The level follows from points,
 * which one test sets directly and another earns by delivering a pack. StateOf asks the server for
 * the level and for whether today's gift was taken, and Buy builds a request for the VIP shop. Day
 * and week changes are reached by passing exactly the time left until them.
 */
using Cfg;

namespace LocalServer.Tests;

public class VipTests
{
    const int FirstGoods = 1, GoodsOfLevel2 = 21;

    [Fact]
    public void Each_day_brings_one_gift_that_grows_with_the_vip_level()
    {
        var player = TestPlayer.New().Reach(29);
        Assert.Equal((0, false), StateOf(player));
        long first = Take(player);
        player.AssertRefused(new VipFreeRewardReq(), ErrCodeConditionFailed);

        // Points equal to a row's Exp are enough for its level. The gift stays marked as taken, so
        // rising from level 0 to 5 brings no second one that day.
        player.Player.Vip.Points = player.Player.Tables.All<CVipInfo>().Single(row => row.Level == 5).Exp;
        Assert.Equal((5, true), StateOf(player));
        player.Pass((player.Player.EndOfDay - player.Player.Now).TotalSeconds);

        Assert.False(player.Got<VipInfoNtf>().info.isReward);
        Assert.True(Take(player) > first);
        // A day that passes during downtime frees the gift as well.
        Assert.Equal((5, false), StateOf(player.Restart(secondsDown: 86400)));

        // Adds up the amounts of all goods regardless of their kind, which is only good for
        // comparing one gift with another.
        static long Take(TestPlayer player) => player.Ask(new VipFreeRewardReq()).assets.Sum(goods => goods.val);
    }

    [Fact]
    public void Purchases_raise_the_level()
    {
        var player = TestPlayer.New();

        // Delivers the pack without an order or payment, as only its effect on the level and on a
        // property that depends on it matters here.
        player.Feature<GiftFeature>().Deliver(player.Player, giftId: 101001);

        Assert.Equal((1, false), StateOf(player));
        Assert.Equal(100, player.Feature<PropertyFeature>().Of(player.Player)(51004));
    }

    [Fact]
    public void The_vip_shop_sells_up_to_its_limit_and_is_restocked_on_monday()
    {
        var player = TestPlayer.New().Reach(29);
        player.Grant(Amount.Diamonds(1000));

        // The player is still at level 0, too low for these goods. The next two requests fail on
        // the count: a negative one, and 11 where 10 are allowed.
        player.AssertRefused(Buy(GoodsOfLevel2, 1), ErrCodeConditionFailed);
        player.AssertRefused(Buy(FirstGoods, -1), ErrCodeWrongParam);
        player.AssertRefused(Buy(FirstGoods, 11), ErrCodeShopBuyLimitErr);
        Assert.Equal(
            (ErrCodeSuccess, 10), player.Ask<NewShopBuyAck>(Buy(FirstGoods, 10)) is var answer ? (answer.err, answer.itemNum) : default);
        player.AssertRefused(Buy(FirstGoods, 1), ErrCodeShopBuyLimitErr);

        player.Send(new GetShopInfoReq { shopType = ShopType.SHOP_VIP });
        var refresh = DateTimeOffset.FromUnixTimeMilliseconds(player.Got<NewVipShopNtf>().refreshTime);
        // The time is read with offset zero, so this is Monday in UTC.
        Assert.Equal(DayOfWeek.Monday, refresh.DayOfWeek);

        player.Pass((refresh - player.Player.Now).TotalSeconds);
        Assert.Equal(ErrCodeSuccess, player.Ask<NewShopBuyAck>(Buy(FirstGoods, 1)).err);
    }

    [Fact]
    public void An_unknown_shop_type_is_refused() =>
        Assert.Equal(ErrCodeNoShopType, TestPlayer.New().Ask(new GetShopInfoReq { shopType = ShopType.SHOP_ERROR }).err);

    static NewShopBuyReq Buy(int goods, int count) => new() { shopType = ShopType.SHOP_VIP, itemId = goods, itemNum = count };

    /// <summary>
    /// The var pattern names the info so that it is asked for only once; the default is not
    /// reached.
    /// </summary>
    static (int, bool) StateOf(TestPlayer player) => player.Ask(new VipInfoReq()).info is var info ? (info.level, info.isReward) : default;
}
