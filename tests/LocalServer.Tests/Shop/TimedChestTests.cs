/*
 * Checks chests that open for free after a wait or at once for diamonds. It is one continuous
 * story about three chests of a kind, so each step depends on the count, the diamonds and the wait
 * that the steps before it left behind.
 */
namespace LocalServer.Tests;

public class TimedChestTests
{
    const int HeroChest = 6010100;

    [Fact]
    public void The_first_chest_opens_at_once_and_opening_the_next_early_costs_diamonds()
    {
        var player = TestPlayer.New();
        player.AssertRefused(new TreasureBoxOpenReq { ID = HeroChest }, ErrCodeAssetCountItem);
        player.AssertRefused(new TreasureBoxOpenReq { ID = 1011 }, ErrCodeTreasureBoxNotFound);
        player.Grant(Amount.Item(HeroChest, 3));

        Assert.Equal(2, player.Ask(new TreasureBoxOpenReq { ID = HeroChest }).awards.Count);
        Assert.Equal(2, player.Got<TreasureBoxInfoNtf>().hero.count);

        player.Pass(15 * 60);
        // Fifteen minutes are not enough for a free opening, and the refusal shows that the player
        // holds less than the price of 25 diamonds.
        player.AssertRefused(new TreasureBoxOpenReq { ID = HeroChest }, ErrCodeAssetCountGold);
        player.Grant(Amount.Diamonds(25));
        long diamonds = player.Player.Assets.Diamonds;
        player.Send(new TreasureBoxOpenReq { ID = HeroChest });
        Assert.Equal(diamonds - 25, player.Player.Assets.Diamonds);

        // The wait also runs while the server is down. After paying, the player again has fewer
        // than 25 diamonds.
        player.Restart(4 * 3600);
        Assert.Equal(ErrCodeSuccess, player.Ask(new TreasureBoxOpenReq { ID = HeroChest }).err);
    }
}
