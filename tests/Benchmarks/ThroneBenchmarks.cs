using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>A battle for the throne at which nobody has looked, with all its armies, when somebody asks who has won.</summary>
public class ThroneBenchmarks
{
    readonly TempFolder data = new();
    Player player = null!;
    ThroneBattleFeature throne = null!;

    [GlobalSetup]
    public void Start()
    {
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = 40;
        world.Features.Get<JoinFeature>().JoinAny(player, new());
        throne = world.Features.Get<ThroneBattleFeature>();
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark]
    public void Decide() => throne.GoTo(player, ThroneActStatus.ThroneActStatusBattleAfter);
}
