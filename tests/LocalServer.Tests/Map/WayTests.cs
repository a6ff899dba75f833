using System.Numerics;
using Skeln.Map.Nav;

namespace LocalServer.Tests;

public class WayTests
{
    static Coord At(int x, int z) => new() { X = 1000 * x, Z = 1000 * z };

    static (int, int) Rounded(Coord place) => ((int)Math.Round(place.X / 1000.0), (int)Math.Round(place.Z / 1000.0));

    [Fact]
    public void The_time_spent_on_each_leg_is_proportional_to_its_length()
    {
        var way = Way.Along([At(0, 0), At(30, 0), At(30, 10)], start: 1000, end: 5000);

        Assert.Equal(
            [(0, 0), (10, 0), (30, 0), (30, 5), (30, 10)], new long[] { 0, 2000, 4000, 4500, 9000 }.Select(time => Rounded(way.At(time))));
        Assert.Equal((30, 5), Rounded(way.Reversed(5000, 9000).At(5500)));
        Assert.Equal(10, way.Speed);
    }

    /// <summary>The city at the start and the target at the end take up space that troops don't walk on.</summary>
    [Theory]
    [InlineData(5, 5, new[] { 5, 0, 30, 0, 30, 5 })]
    [InlineData(32, 0, new[] { 30, 2, 30, 10 })]
    [InlineData(60, 5, new[] { 30, 5, 30, 5 })]
    public void A_route_is_shortened_at_both_ends(double first, double last, int[] expected)
    {
        IReadOnlyList<Coord> route = [At(0, 0), At(30, 0), At(30, 10)];

        Assert.Equal(expected, route.Without(first, last).SelectMany(place => new[] { Rounded(place).Item1, Rounded(place).Item2 }));
    }

    /// <summary>The path avoids cities on the way at any angle, but not the player's own city and the one at the end.</summary>
    [Fact]
    public void A_route_leads_around_cities()
    {
        const float radius = 4;
        Vector2[] way = [new(0, 0), new(40, 0), new(40, 40)];
        Vector2[] cities = [new(0, 1), new(12, 1), new(25, -2), new(41, 20), new(40, 38), new(20, 30)];

        var bent = CityDetours.Around(way, cities, radius);

        Assert.Equal((way[0], way[^1]), (bent[0], bent[^1]));
        foreach (var city in cities[1..4])
        {
            for (int leg = 1; leg < bent.Count; leg++)
            {
                for (float at = 0; at <= 1; at += .05f)
                    Assert.InRange(Vector2.Distance(city, Vector2.Lerp(bent[leg - 1], bent[leg], at)), .94f * radius, 100);
            }
        }

        Assert.InRange(bent.Zip(bent.Skip(1), Vector2.Distance).Sum(), 80, 95);
    }

    [Fact]
    public void Marches_go_around_water_and_arrive_when_their_records_say()
    {
        var player = TestPlayer.InAlliance().Settle(30);
        var home = player.Player.City.Place!;
        var ground = player.Feature<GroundFeature>();
        var dice = new Random(5);
        var far = home;
        for (int reach = 600; !ground.IsFree(far, 3) || player.Player.Tables.Route(home, far) is not { Count: > 3 }; reach++)
            far = home.Moved(dice.Next(-reach, reach), dice.Next(-reach, reach));

        player.Send(new NewTroopReq { action = MarchActMove, endCoord = far });
        var march = player.Player.Marches.All[0];
        var record = player.Feature<MapViewFeature>().Find(player.Player, march.Id)!;

        Assert.Equal(march.Way.Bends.Count + 1, record.position.move.path.Count);
        Assert.InRange(record.MoveDuration, march.Way.End - march.Way.Start - 1000, march.Way.End - march.Way.Start + 1000);
        long half = (march.Way.Start + march.Way.End) / 2;
        Assert.InRange(march.Way.At(half).DistanceTo(record.CoordAt(half)), 0, .1);
    }

    [Fact]
    public void No_march_is_sent_into_the_water()
    {
        var player = TestPlayer.InAlliance().Settle(30);
        var home = player.Player.City.Place!;
        var tables = player.Player.Tables;
        var lake = Enumerable.Range(1, 4000).SelectMany(distance => new[] { home.Moved(distance, 0), home.Moved(-distance, 0) })
            .First(place => !tables.IsWalkable(new(place.X, place.Z)));

        var answer = player.Ask(new NewTroopReq { action = MarchActMove, endCoord = lake });

        Assert.Equal(ErrCodeNoMarchPath, answer.errCode);
        Assert.Empty(player.Player.Marches.All);
    }
}
