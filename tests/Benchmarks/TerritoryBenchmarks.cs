using BenchmarkDotNet.Attributes;
using Cfg.G;
using Cfg.H;
using Skeln.Map;

namespace Benchmarks;

/// <summary>
/// Adds a flag to 300 fortresses and flags of ten alliances. The baseline is the work of the main thread, the rest happens on another one.
/// </summary>
public class TerritoryBenchmarks
{
    const int Side = 480, Fort = 105_000, Flag = 75_000;

    readonly Dictionary<int, Territory> claims = Enumerable.Range(0, 300).ToDictionary(number => number, Claim);

    [Benchmark(Baseline = true)]
    public Territory[] Copy() => [.. claims.Values];

    [Benchmark]
    public int TraceBorders()
    {
        Territory[] copy = Copy();
        return TerritoryBorders.Trace(copy, new TerritoryGrid(copy, Side), Side).Count;
    }

    static Territory Claim(int number)
    {
        int alliance = number / 30;
        int place = number % 30;
        int width = place == 0 ? Fort : Flag;
        var center = new LandCell(150 + alliance % 4 * 40 + place % 6 * 4, 150 + alliance / 4 * 50 + place / 6 * 4 + number % 3);
        return new(alliance + 1, center, LandArea.Around(center, width, width), place + 1, IsSrc: place == 0, IsTemp: false,
            place == 0 ? UnionTerritoryType.Fort : UnionTerritoryType.Flag);
    }
}
