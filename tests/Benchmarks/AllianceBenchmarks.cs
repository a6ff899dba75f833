using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>The life of an alliance that nobody has looked at for a month, caught up with when a member comes, against only telling how it is.</summary>
public class AllianceBenchmarks
{
    readonly TempFolder data = new();
    LocalServer.World world = null!;
    Player player = null!;
    Alliance alliance = null!;

    [GlobalSetup]
    public void Join()
    {
        world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = 18;
        world.Features.Get<JoinFeature>().JoinAny(player, new());
        alliance = world.Features.Get<AllianceBookFeature>().FindOf(player.Id)!;
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark(Baseline = true)]
    public UnionNtf Describe() => world.Features.Get<AllianceFeature>().Describe(alliance);

    [Benchmark]
    public void Month()
    {
        alliance.LivedUntil = world.Now.AddDays(-30).ToUnixTimeMilliseconds();
        player.Raise(new AllianceAwaits());
    }
}
