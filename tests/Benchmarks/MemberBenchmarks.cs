using BenchmarkDotNet.Attributes;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>A server with one player at a given stage who has just joined an alliance.</summary>
public abstract class MemberBenchmarks(int stage)
{
    readonly TempFolder data = new();

    private protected LocalServer.World world = null!;
    private protected Player player = null!;

    [GlobalSetup]
    public void Open()
    {
        world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = stage;
        world.Features.Get<JoinFeature>().JoinAny(player, new());
        Prepare();
    }

    [GlobalCleanup]
    public virtual void Close() => data.Dispose();

    protected abstract void Prepare();
}
