using Cfg;
using cspb;
using LocalServer;

namespace Testing;

/// <summary>The first moments after a night away.</summary>
public sealed class HomecomingTests
{
    const string News = "Root/News/List";

    [Fact]
    public void Who_comes_back_the_next_day_reads_once_what_has_happened() => Play.AtStage(12, game =>
    {
        game.Feature<AssetFeature>().Grant(game.Player, Amount.Gold(1_000_000));
        MessageMgr.Send(new ResearchCityTechReq { techTypeId = TechType.Castle });
        game.Within(5, () => Dizi.Game.Data.BuildingTechData.I.GetTechLevelUpInfo(0) != null);
        game.Seconds(2);

        game.Quit(secondsAway: TimeSpan.SecondsPerDay);
        game.Feature<MailFeature>().Send(game.Player, ReportTemplate.WasScouted, ["Rook", game.Player.City.Place!]);
        game.Start();
        game.UntilReady();
        game.Within(20, () => game.IsShown(News) && Lines().Contains("Rook had a look at you"));
        game.Seconds(1);
        Tour.Add("homecoming");
        Assert.Contains(Lines(), line => line.StartsWith("Finished: ", StringComparison.Ordinal));

        game.Click(game.Node(News).Children[0]);
        game.WaitFor<UIMail>();
        Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());

        game.Restart(secondsAway: 600, isWelcomed: true);
        game.UntilHud();
        game.Seconds(3);
        Assert.False(WndMgr.IsUIShow<UIFakeWarReward>());

        string[] Lines() => [.. game.Node(News).Children.Where(row => row.Active).Select(row => game.Text(row))];
    }, window: true);
}
