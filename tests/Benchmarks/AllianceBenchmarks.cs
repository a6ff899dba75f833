using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// The life of an alliance that nobody has looked at for a month, caught up with when a member comes, against only telling how it is.
/// </summary>
public class AllianceBenchmarks() : MemberBenchmarks(stage: 18)
{
    Alliance alliance = null!;

    [Benchmark(Baseline = true)]
    public UnionNtf Describe() => world.Features.Get<AllianceFeature>().Describe(alliance);

    [Benchmark]
    public void Month()
    {
        alliance.LivedUntil = world.Now.AddDays(-30).ToUnixTimeMilliseconds();
        player.Raise(new AllianceAwaits());
    }

    protected override void Prepare() => alliance = world.Features.Get<AllianceBookFeature>().FindOf(player.Id)!;
}
