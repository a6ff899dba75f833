using Cfg;

namespace LocalServer.Tests;

public class RecoveryTests
{
    const int Bandages = 21115001;

    [Fact]
    public void A_wounded_line_up_recovers_sooner_with_bandages_and_at_once_for_diamonds()
    {
        var player = TestPlayer.New();
        player.Grant(Amount.Item(Bandages, 2), Amount.Diamonds(100));
        var troop = player.Player.Lineups.All[1];
        player.Feature<LineupHealthFeature>().ApplyLosses(player.Player, troop, .5, player.Player.NowMilliseconds, isDeadly: false);
        long diamonds = player.Player.Assets.Diamonds;

        Assert.Equal(ErrCodeSuccess, UseBandage());
        Assert.Equal(2 * 60_000, troop.HealedAt - player.Player.NowMilliseconds);

        Assert.Equal(ErrCodeSuccess, player.Ask(new RePowerDiamondReq { index = 1 }).errCode);
        Assert.Equal((0, 6), (troop.WoundsAt(player.Player.NowMilliseconds), diamonds - player.Player.Assets.Diamonds));
        Assert.Equal(ErrCodeConditionFailed, player.Ask(new RePowerDiamondReq { index = 1 }).errCode);

        Assert.Equal(ErrCodeConditionFailed, UseBandage());
        Assert.Equal(1, player.Player.Assets[AssetType.Item, Bandages]);

        ErrCode UseBandage() => player.Ask(
            new UseItemReq { items = [new() { CfgID = Bandages, count = 1, customCtx = new() { ["index"] = "1" } }] }).errCode;
    }
}
