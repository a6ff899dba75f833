namespace LocalServer.Tests;

public class DepotTests
{
    const int Gold = Cfg.CfgConst.GoldId, Month = 30 * 86400, TwoHours = 7200;

    [Theory]
    [InlineData(0, .5)] // a new one is half full
    [InlineData(TwoHours, 1)]
    [InlineData(Month, 1)]
    [InlineData(-Month, .5)] // the clock was set back
    public void A_depot_holds_what_was_produced_since_it_was_emptied_up_to_its_limit(double secondsAway, double filled)
    {
        var player = AtStage(10);
        var depot = player.Restart(secondsAway).Ask(new DepotOpenReq()).resList.Single();

        Assert.Equal(filled * depot.MaxValue, depot.CurValue, 1d);

        long before = player.Player.Assets.Gold;
        long taken = player.Ask(new DepotGetResReq()).awards.Sum(award => award.val);
        Assert.Equal(((long)depot.CurValue, (long)depot.CurValue), (taken, player.Player.Assets.Gold - before));
        Assert.Empty(player.Ask(new DepotGetResReq()).awards);
    }

    [Fact]
    public void Emptying_a_depot_every_few_minutes_yields_as_much_as_emptying_it_when_full()
    {
        const int sevenMinutes = 420;
        var player = AtStage(10);
        player.Ask(new DepotGetResReq());
        long before = player.Player.Assets.Gold;
        for (int left = TwoHours; left > 0; left -= sevenMinutes)
        {
            player.Pass(Math.Min(left, sevenMinutes));
            player.Ask(new DepotGetResReq());
        }

        long full = (long)player.Ask(new DepotOpenReq()).resList.Single().MaxValue;
        Assert.InRange(player.Player.Assets.Gold - before, full - 1, full);
    }

    [Fact]
    public void A_depot_fills_again_after_the_clock_was_set_back()
    {
        var player = AtStage(10).Restart(-Month);
        player.Pass(TwoHours);

        var depot = player.Got<DepotInfoNtf>().resList.Single();
        Assert.Equal(depot.MaxValue, (long)depot.CurValue);
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 1)]
    [InlineData(14, 2)]
    [InlineData(35, 4)]
    public void Each_depot_opens_with_its_resource(int stage, int open) =>
        Assert.Equal(open, AtStage(stage).Ask(new DepotOpenReq()).resList.Count);

    static TestPlayer AtStage(int stage)
    {
        var player = TestPlayer.New().Reach(stage);
        player.Ask(new DepotOpenReq());
        return player;
    }
}
