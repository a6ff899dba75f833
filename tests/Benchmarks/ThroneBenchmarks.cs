using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>A battle for the throne at which nobody has looked, with all its armies, when somebody asks who has won.</summary>
public class ThroneBenchmarks() : MemberBenchmarks(stage: 40)
{
    ThroneBattleFeature throne = null!;

    [Benchmark]
    public void Decide() => throne.GoTo(player, ThroneActStatusBattleAfter);

    protected override void Prepare() => throne = world.Features.Get<ThroneBattleFeature>();
}
