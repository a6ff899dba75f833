using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>The first page of the power ranking over all neighbours, as the server answers it, against only working out their powers.</summary>
public class RankingBenchmarks
{
    readonly TempFolder data = new();
    readonly RankListReq request = new() { key = new RankKey { typ = RankType.RankTypePower } };
    RankingFeature ranking = null!;
    PeopleFeature people = null!;
    Player player = null!;

    [GlobalSetup]
    public void Open()
    {
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        world.Shared.Get<PlayersRoad>().Reach(60, world.Now);
        (ranking, people) = (world.Features.Get<RankingFeature>(), world.Features.Get<PeopleFeature>());
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark(Baseline = true)]
    public long Scores() => people.Everybody.Sum(one => one.Power);

    [Benchmark]
    public RankListAck Page() => ranking.List(player, request);
}
