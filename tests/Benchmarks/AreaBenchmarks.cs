using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>All areas and what ten alliances have built, when nobody has looked for a month, against only telling how they are.</summary>
public class AreaBenchmarks() : MemberBenchmarks(stage: 18)
{
    [Benchmark(Baseline = true)]
    public UnionWarAck Describe() => world.Features.Get<AreaFeature>().List(player, new());

    [Benchmark]
    public UnionWarAck Month()
    {
        var areas = world.Alliances.Get<AreaBook>();
        if (areas.LivedUntil > 0) areas.LivedUntil = player.Day - 30;
        world.Features.Get<AllianceLandCourseFeature>().OnLoggedIn(player, new());
        world.Features.Get<NeighbourWarCourseFeature>().OnLoggedIn(player, new());
        return Describe();
    }

    protected override void Prepare() => Month();
}
