using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// Catches up on a month in the life of an alliance that no member has visited. The baseline only describes the alliance.
/// </summary>
public class AllianceBenchmarks() : MemberBenchmarks(stage: 18)
{
    Alliance alliance = null!;

    [Benchmark(Baseline = true)]
    public UnionNtf Describe() => world.Features.Get<AllianceFeature>().Describe(alliance);

    [Benchmark]
    public void CatchUpMonth()
    {
        alliance.LivedUntil = world.Now.AddDays(-30).ToUnixTimeMilliseconds();
        player.Raise(new AllianceWorkScheduled());
    }

    protected override void Prepare() => alliance = world.Features.Get<AllianceBookFeature>().AllianceOf(player.Id)!;
}
