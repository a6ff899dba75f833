using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>Plays out a whole battle for the throne, with all its armies, when the winner is first requested afterwards.</summary>
public class ThroneBenchmarks() : MemberBenchmarks(stage: 40)
{
    ThroneBattleFeature throne = null!;

    [Benchmark]
    public void Decide() => throne.GoTo(player, ThroneActStatusBattleAfter);

    protected override void Prepare() => throne = world.Features.Get<ThroneBattleFeature>();
}
