using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>All areas and what ten alliances have built, when nobody has looked for a month, against only telling how they are.</summary>
public class AreaBenchmarks
{
    readonly TempFolder data = new();
    LocalServer.World world = null!;
    Player player = null!;

    [GlobalSetup]
    public void Join()
    {
        world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = 18;
        world.Features.Get<JoinFeature>().JoinAny(player, new());
        Month();
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark(Baseline = true)]
    public UnionWarAck Describe() => world.Features.Get<AreaFeature>().List(player, new());

    [Benchmark]
    public UnionWarAck Month()
    {
        var areas = world.Alliances.Get<AreaBook>();
        if (areas.LivedUntil > 0) areas.LivedUntil = player.Day - 30;
        world.Features.Get<AllianceLandFeature>().OnLoggedIn(player, new());
        world.Features.Get<NeighbourWarFeature>().OnLoggedIn(player, new());
        return Describe();
    }
}
