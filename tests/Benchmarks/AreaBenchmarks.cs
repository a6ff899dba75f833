using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// Catches up on a month of changes to all areas, and updates the buildings of all alliances. The baseline only describes the areas.
/// </summary>
public class AreaBenchmarks() : MemberBenchmarks(stage: 18)
{
    [Benchmark(Baseline = true)]
    public UnionWarAck Describe() => world.Features.Get<AreaFeature>().List(player, new());

    [Benchmark]
    public UnionWarAck CatchUpMonth()
    {
        var areas = world.Alliances.Get<AreaBook>();
        if (areas.LivedUntil > 0) areas.LivedUntil = player.Day - 30;
        world.Features.Get<AllianceLandCourseFeature>().OnLoggedIn(player, new());
        world.Features.Get<NeighbourWarCourseFeature>().OnLoggedIn(player, new());
        return Describe();
    }

    protected override void Prepare() => CatchUpMonth();
}
