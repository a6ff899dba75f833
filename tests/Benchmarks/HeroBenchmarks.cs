using BenchmarkDotNet.Attributes;
using Testing;
using HeroGameData = Game.Data.HeroGameData;

namespace Benchmarks;

/// <summary>The star page with a full list of heroes.</summary>
public class HeroBenchmarks : InterfaceBenchmarks
{
    const int Owned = 200;

    static readonly int[] Rows = [1005007, 1005001, 1005002, 1006007, 1006001, 1005003, 1005004, 1005008, 1007007, 1005009];

    [Benchmark(Description = "heroes ready for a star, their duplicates, and the plan for all")]
    public int Plan()
    {
        var heroes = HeroGameData.I;
        return heroes.GetAwakeRoleArr().Count + heroes.MakeOneKeyStarUpList(out _).Count;
    }

    protected override void Prepare()
    {
        Cfg.H.TableSet.Current = TestTables.Shipped();
        var heroes = Enumerable.Range(0, Owned)
            .Select(i => new cspb.HeroData { heroId = 100_000_000 + i, cfgId = Rows[i % Rows.Length], level = 1 + i % 60 });
        HeroGameData.I.InitHeroGameData(heroes, Owned, 0);
        if (Plan() <= Owned)
            throw new InvalidOperationException("No hero is ready for a star, so there is nothing to measure.");
    }
}
