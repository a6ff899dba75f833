using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;

namespace Benchmarks;

/// <summary>The list of an alliance with twenty rallies, which each member requests every ten seconds.</summary>
public class RallyBenchmarks() : MemberBenchmarks(stage: 30)
{
    const int Count = 20, Golem = Cfg.NpcTroopClass.RuinMonster;

    int writesBefore;

    protected override void Prepare()
    {
        world.Features.Get<CityFeature>().Settle(player, new());

        long now = player.NowMilliseconds;
        long allianceId = world.Features.Get<AllianceBookFeature>().AllianceIdOf(player.Id);
        var helpers = world.Features.Get<NeighbourRallyFeature>();
        var rallies = world.Alliances.Get<LocalServer.Rallies>();
        var place = player.City.Place!;
        for (int number = 1; number <= Count; number++)
        {
            var target = world.Features.Get<WildFeature>().Place(place, 60, Golem, 1, TimeSpan.FromHours(5))!;
            long id = MapIds.Rallies + RallyBookFeature.FirstPlayerRallyId + number;
            rallies.Running[id] = new()
            {
                Id = id, AllianceId = allianceId, Monster = target, Begin = now, Due = now + 3_600_000, Way = Way.Standing(place, now),
                Members = helpers.HelpersFor(allianceId, place, 20_000, now - 600_000, id),
            };
        }

        world.Save();
        writesBefore = world.Alliances.Writings + world.Shared.Writings;
    }

    public override void Close()
    {
        world.Save();
        if (world.Alliances.Writings + world.Shared.Writings != writesBefore)
            throw new InvalidOperationException("The read-only request has saved something.");
        base.Close();
    }

    [Benchmark]
    public RallyListAck List() => world.Features.Get<RallyListFeature>().List(player, new());
}
