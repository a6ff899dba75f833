/*
 * Tests the answer to a DealingsReq about other players: the past fights, the avenger, the win
 * chance and the poor flag. One neighbour is asked about before and after the player attacks it,
 * while another stays unattacked for comparison.
 */
namespace LocalServer.Tests;

public class DealingsTests
{
    [Fact]
    public void A_neighbours_profile_shows_past_fights_and_who_would_take_revenge()
    {
        var player = TestPlayer.New(TestPlayer.AllUnlocked()).Settle(30);
        player.Pass(9 * 3600);
        var neighbours = player.Feature<NeighbourFeature>();
        // The chance check below relies on the first neighbour being easier to beat than the last.
        var (weak, strong) = (neighbours.All[0], neighbours.All[^1]);

        var before = Ask(weak.Id);
        Assert.Empty(before.fights);
        Assert.NotNull(player.Feature<PeopleFeature>().FindPerson(before.avenger));
        Assert.True(before.chance > Ask(strong.Id).chance);
        Assert.Equal((true, false), (before.isPoor, Ask(strong.Id).isPoor)); // A beginner has no depots yet.

        // Damage from a recent attack will have healed when the next line-up arrives, so it doesn't change the chance.
        long now = player.Player.NowMilliseconds;
        int chance = Ask(strong.Id).chance;
        player.Feature<CityFeature>().Change(strong.Id, city => city.Wounded(now, loss: .999));
        Assert.Equal(chance, Ask(strong.Id).chance);

        player.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(weak.Id) });
        // One hour must be enough for the march to arrive and fight; the timestamp check accepts 1
        // to 3,600,000 ms ago, which is this same hour.
        player.Pass(3600);

        var fight = Assert.Single(Ask(weak.Id).fights);
        Assert.True(fight.isAtk);
        Assert.InRange(player.Player.NowMilliseconds - fight.timestamp, 1, 3_600_000);
        Assert.Equal("", Ask(strong.Id).avenger);
        Assert.Empty(Ask(strong.Id).fights);
        Assert.Equal(ErrCodePlayerNotFound, Ask(player.Player.Id).errCode);

        // Sends a new request each time, so a stored answer such as before keeps the state from
        // before the attack.
        DealingsAck Ask(long id) => player.Ask(new DealingsReq { playerID = id });
    }
}
