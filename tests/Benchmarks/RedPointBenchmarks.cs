using BenchmarkDotNet.Attributes;
using GameEngine;

namespace Benchmarks;

/// <summary>Updates 2,000 red dots that read 5 properties each. The baseline looks up the same numbers directly.</summary>
public class RedPointBenchmarks
{
    const int Dots = 2000, Reads = 5, Properties = 200;

    readonly Dictionary<int, int> numbers = [];
    readonly List<(int Id, int Above)[]> plainDots = [];

    [GlobalSetup]
    public void Build()
    {
        var engine = new Engine();
        var player = engine.getWorld().createPlayer("", "", null)!;
        engine.setOwnerPlayer(player);
        for (int id = 50000; id < 50000 + Properties; id++)
            player.getAttribute()!.addProperty(id, $"{id}", numbers[id] = 1);

        for (int dot = 1; dot <= Dots; dot++)
        {
            // Only the last comparison fails, so that all five are evaluated.
            (int Id, int Above)[] tests =
            [
                .. Enumerable.Range(0, Reads).Select(read => (50000 + (dot * 7 + read * 13) % Properties, read / (Reads - 1))),
            ];
            var data = new DataRedPoint((uint)dot);
            string text = string.Join("++", tests.Select(test => $"{test.Id}>{test.Above}"));
            RuleSerializer.parsePassiveConditions(
                CharacterRelation.CR_Myself, text, "", data.getConditionGroups(), (name, _, ref _) => int.Parse(name));
            RedPointManager.getSingletonPtr().addRedPoint(data);
            plainDots.Add(tests);
        }
    }

    [Benchmark(Baseline = true)]
    public int Plain()
    {
        int lit = 0;
        foreach (var tests in plainDots)
        {
            bool passes = true;
            foreach (var (id, above) in tests)
                passes = passes && numbers.TryGetValue(id, out int value) && value > above;
            if (passes) lit++;
        }

        return lit;
    }

    [Benchmark]
    public void Touch() => RedPointManager.getSingletonPtr().touch();
}
