namespace LocalServer.Tests;

public class CrierTests
{
    [Fact]
    public void A_banner_announces_one_of_the_best_heroes_drawn_but_no_plain_one()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn().Reach(23);
        int finest = player.World.Tables.BestDrawnStars;

        player.Player.Raise(new HeroesDrawn(1, finest - 1));
        player.Pass(90);
        Assert.DoesNotContain(nameof(MarqueeNtf), other.Names);

        // Leave time to turn over the ten cards one by one before the announcement.
        player.Player.Raise(new HeroesDrawn(10, finest));
        player.Pass(30);
        Assert.DoesNotContain(nameof(MarqueeNtf), other.Names);
        player.Pass(60);
        Assert.Equal([player.Player.Head.name], other.Got<MarqueeNtf>().args);
        Assert.DoesNotContain(nameof(MarqueeNtf), player.Names);
    }
}
