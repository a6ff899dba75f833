/*
 * Checks how assets are granted, paid, used, regenerated and bought, and what a rename costs.
 * Tests call AssetFeature directly or send client requests, then compare balances, error codes and
 * the order of the notices. The expected amounts build on the 40 gold that TestPlayer.Owning gives
 * in addition to what a test asks for.
 */
using static Testing.GrowthTables;

namespace LocalServer.Tests;

public class AssetTests
{
    [Fact]
    public void A_mixed_reward_arrives_in_one_notice_before_its_heroes()
    {
        var player = TestPlayer.Owning();
        // Drops earlier notices, so that only those of the grant are examined.
        player.Received.Clear();

        var shown = player.Grant(Amount.Gold(5), new("reward", 200, 2), Amount.Hero(1005002), Amount.Gold(1));

        // The two gold amounts are merged into 6, and the reward is unpacked twice into 40
        // diamonds and two items. The result shows gains, while the notice below carries new
        // balances: 40 gold owned plus 6 makes 46.
        Assert.Equal([Amount.Gold(6), Amount.Diamonds(40), Amount.Item(1031, 2), Amount.Hero(1005002)], shown);
        Assert.Equal([46, 40, 2], player.Got<AssetNtf>().assets.Select(asset => asset.val));
        Assert.Equal(["AssetNtf", "HeroInfoNtf"], player.Names.Where(name => name is "AssetNtf" or "HeroInfoNtf"));
        Assert.True(player.Got<HeroInfoNtf>().heroes is [{ heroId: > 100_000_000, level: > 1, power: > 0 }]);
    }

    [Fact]
    public void A_cost_that_lists_an_asset_twice_is_summed_and_a_negative_one_pays_nothing()
    {
        var player = TestPlayer.Owning();
        var assets = player.Feature<AssetFeature>();

        // With 40 gold either half could be paid, but not the sum of 60.
        Assert.Equal(ErrCodeAssetCountCoin, assets.TryPay(player.Player, Amount.Gold(30), Amount.Gold(30)));
        // A negative cost must be refused, since subtracting it would add gold.
        Assert.Equal(ErrCodeAssetParamErr, assets.TryPay(player.Player, Amount.Gold(-30)));
        // Pay throws where TryPay returns an error code. 41 is one more than the player has.
        Assert.Throws<InvalidOperationException>(() => assets.Pay(player.Player, Amount.Gold(41)));
        Assert.Equal(40, player.Player.Assets.Gold);
    }

    [Fact]
    public void The_gains_of_a_used_item_are_shown_once()
    {
        const int experiencePack = 1021;
        var player = TestPlayer.Owning(Amount.Item(experiencePack, 3), Amount.Item(GoldPack));

        var answer = player.Ask<UseItemAck>(Use(experiencePack, 2));

        Assert.Equal(["AssetNtf", "UseItemAck", "RewardGainedNtf"], player.Names);
        // One pack of three is left, and two packs gave 200 experience each.
        Assert.Equal([1, 400], player.Got<AssetNtf>().assets.Select(asset => asset.val));
        Assert.Equal(400, player.Got<RewardGainedNtf>().assets.Single().val);
        // The gains are already in RewardGainedNtf; listing them in the answer too would show them
        // twice.
        Assert.Empty(answer.gainedItems);

        // A gold pack reports its content itself, even if it is used together with another item.
        player.Ask<UseItemAck>(new UseItemReq { items = [.. Use(GoldPack, 1).items, .. Use(experiencePack, 1).items] });
        Assert.Equal(200, player.Got<RewardGainedNtf>().assets.Single().val);
    }

    /// <summary>
    /// Three gold packs are more than the two owned. Two are owned, but their gold would exceed the
    /// highest amount a player may hold, which the 1,999,999,700 gold already comes close to.
    /// </summary>
    [Theory]
    [InlineData(4242, 1, ErrCodeItemConfNotFound)]
    [InlineData(GoldPack, -1, ErrCodeUseItemCountErr)]
    [InlineData(GoldPack, 3, ErrCodeAssetCountItem)]
    [InlineData(GoldPack, 2, ErrCodeAssetMaxOwn)]
    [InlineData(Sword, 1, ErrCodeItemNoUseEffect)]
    public void A_refused_use_changes_nothing(int item, int count, ErrCode expected) =>
        TestPlayer.Owning(Amount.Item(GoldPack, 2), Amount.Item(Sword), Amount.Gold(1_999_999_700))
            .AssertRefused(Use(item, count), expected);

    [Fact]
    public void Regeneration_starts_when_a_full_amount_is_spent_and_stops_when_it_is_full_again()
    {
        const int stamina = 11171002;
        var player = TestPlayer.New();
        // Time that passes while stamina is full must not be saved up: growth is counted from the
        // moment of the payment.
        player.Pass(1000);
        player.Feature<AssetFeature>().Pay(player.Player, new Amount(Cfg.AssetType.Recover, stamina, 20));
        var told = Assert.Single(player.Got<AssetNtf>().assets);
        Assert.Equal((80, 12_000, 1, 100), (told.val, told.grow.durationMs, told.grow.growVal, told.grow.growMax));
        Assert.Equal(player.Player.NowMilliseconds, told.grow.lastGrowTs);

        // A point takes 12 seconds, so 30 seconds give two and leave 6 over. The 6 seconds of the
        // restart complete the third point, which shows that the remainder is kept.
        player.Pass(30);
        Assert.Equal(82, Left());
        player.Restart(secondsDown: 6);
        Assert.Equal(83, Left());
        player.Pass(1000);
        Assert.Equal(100, Left());

        long Left() => player.Player.Assets[Cfg.AssetType.Recover, stamina];
    }

    [Fact]
    public void A_second_potion_lengthens_the_buff_which_ends_across_a_restart()
    {
        var player = TestPlayer.Owning(Amount.Item(Potion, 2));
        player.Send(Use(Potion, 1));
        player.Pass(30);
        player.Send(Use(Potion, 1));
        Assert.Equal(500, player.Got<PropNtf>().propMap[DamageDealt]);

        // Thirty seconds have passed and 89 more make 119, so the buff is still there. It ends one
        // second later, at 120, which is the length of both potions together.
        player.Restart(secondsDown: 89).Send(new BuffListReq());
        Assert.Single(player.Got<BuffNtf>().buffs);
        player.Pass(1);

        Assert.Single(player.Got<BuffDeleteNtf>().ids);
        Assert.DoesNotContain(DamageDealt, player.Got<PropNtf>().propMap.Keys);
    }

    [Fact]
    public void Missing_gold_is_bought_in_whole_packs()
    {
        var player = TestPlayer.Owning(Amount.Diamonds(3));

        player.AssertRefused(new ItemBuyResourceReq { cfgID = 1, count = 151 }, ErrCodeAssetCountGold);
        player.AssertRefused(new CoinBuyAssetReq { buy = [Amount.Item(Cfg.CfgConst.GoldId)] }, ErrCodeAssetCfgErr);
        // The price is rounded up to whole packs, but only the gold asked for is credited: 51 gold
        // costs 2 of the 3 diamonds and raises 40 to 91. The 151 gold above would cost more than
        // 3.
        player.Send(new ItemBuyResourceReq { cfgID = 1, count = 51 });

        Assert.Equal((91, 1), (player.Player.Assets.Gold, player.Player.Assets.Diamonds));
    }

    /// <summary>
    /// An error about missing gold means that the name itself was accepted. Two Chinese characters
    /// are long enough while two Latin letters aren't, so the length isn't a plain count of
    /// characters.
    /// </summary>
    [Theory]
    [InlineData(" ", ErrCodeNilPlayerName)]
    [InlineData("Al", ErrCodePlayerNameLenShort)]
    [InlineData("明", ErrCodePlayerNameLenShort)]
    [InlineData("小明", ErrCodeAssetCountGold)]
    [InlineData("Seventeen letters", ErrCodePlayerNameLenLimit)]
    [InlineData("<b>Bold", ErrCodeNameContainInvalidChar)]
    [InlineData("Marigold", ErrCodePlayerNameNoChange)]
    [InlineData("PLAYER_100002", ErrCodePlayerNameAlreadyExist)]
    [InlineData("Tamsin", ErrCodeAssetCountGold)] // only the first rename is free
    public void A_refused_rename_changes_nothing(string name, ErrCode expected)
    {
        var player = TestPlayer.Owning();
        // Another player has to exist for the name PLAYER_100002 to be taken.
        player.Another().LogIn();
        // Uses up the free rename, so a valid new name now costs gold, and sending Marigold again
        // is no change.
        Assert.Equal(ErrCodeSuccess, player.Ask(new ChangeNameReq { name = "Marigold" }).errCode);

        player.AssertRefused(new ChangeNameReq { name = name }, expected);
    }

    static UseItemReq Use(int item, int count) => new() { items = [new() { CfgID = item, count = count }] };
}
