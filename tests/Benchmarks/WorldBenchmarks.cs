using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>The server's side of the map: answers to clients that have no data yet, and the check for changes once a second.</summary>
public class WorldBenchmarks
{
    readonly TempFolder data = new();
    MapViewFeature map = null!;
    Player player = null!, marcher = null!;
    Coord home = null!;

    [GlobalSetup]
    public void Open()
    {
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        world.Shared.Get<PlayersRoad>().Reach(60, world.Now);
        map = world.Features.Get<MapViewFeature>();
        player = NewPlayer("one");
        marcher = NewPlayer("two");

        home = player.City.Place!;
        for (int i = 0; i < 1000; i++)
        {
            var way = new Way(home, home.Moved(i % 50, 900), player.NowMilliseconds, player.NowMilliseconds + 10_000_000);
            var order = new MarchOrder(MarchActMove, 0, way.To);
            marcher.Marches.All.Add(new March { Id = MapIds.Troops + i + 1, Order = order, Way = way });
        }

        Near();

        Player NewPlayer(string device)
        {
            var account = world.Accounts.Open(device, device);
            var made = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
            made.Progress.Stage = 9;
            world.Features.Get<CityFeature>().Settle(made, new NewMapCityReq());
            return made;
        }
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    /// <summary>The view that the client requests around a city, without the thousand marches.</summary>
    [Benchmark(Baseline = true)]
    public WildMapViewAck Near() => Show(home.Moved(0, -300), 48, 97, 0);

    [Benchmark]
    public WildMapViewAck WholeField() => Show(new Coord { X = 3_600_000, Z = 3_600_000 }, 3780, 6720, 5);

    [Benchmark]
    public WildMapViewAck NearThousandMarches() => Show(home, 48, 97, 0);

    /// <summary>The check for changes when there are none.</summary>
    [Benchmark]
    public void Second() => map.OnSecond(player, new SecondPassed());

    WildMapViewAck Show(Coord middle, int width, int depth, int level)
    {
        map.OnLoggedIn(player, new LoggedIn());
        return map.Show(player, new WildMapViewReq { centerPos = middle, xSpan = width * 1000, zSpan = depth * 1000, lod = level });
    }
}
