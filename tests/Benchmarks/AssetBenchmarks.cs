/*
 * Fill sets up the tables, heroes and bag once for each value of Items, and both benchmarks then
 * run against this shared global state. Notice sends its message through MessageMgr, while
 * FullPass reads the bag directly and copies its counts into a dictionary.
 */
using BenchmarkDotNet.Attributes;
using Cfg.G;
using Cfg.H;
using Common;
using cspb;
using Game.Data;
using Logic;

namespace Benchmarks;

/// <summary>
/// Handles a notice of gold and two items for a player with 500 heroes. The baseline walks the whole bag for each of the three.
/// </summary>
public class AssetBenchmarks
{
    readonly Dictionary<int, long> counts = [];
    /// <summary>
    /// IDs 3 and 17 lie within 1 to 20, so Fill has put both into even the smallest bag.
    /// </summary>
    readonly AssetNtf notice = new() { assets = [new() { typ = "vm", ID = Cfg.CfgConst.GoldId, val = 9 }, Item(3), Item(17)] };

    [Params(20, 2000)]
    public int Items { get; set; }

    [GlobalSetup]
    public void Fill()
    {
        var ids = Enumerable.Range(1, Items).ToList();
        // All 500 heroes have cfgId 1, so they need only this one hero row.
        TableSet.Current = Testing.TestTables.Of([new CR8Hero { Id = 1 }, .. ids.Select(id => new CItem { Id = id })]);
        HeroGameData.I.InitHeroGameData(Enumerable.Range(1, 500).Select(id => new cspb.HeroData { heroId = id, cfgId = 1 }), 500, 0);
        PlayerAssetsMgr.I.Init();
        MessageMgr.Notify(typeof(AssetNtf), new AssetNtf { assets = ids.ConvertAll(Item) });
    }

    [Benchmark(Baseline = true)]
    public void FullPass()
    {
        var bag = PlayerAssetsMgr.I.GetAssetListByTyp("item");
        for (int pass = 0; pass < notice.assets.Count; pass++)
        {
            for (int i = 0; i < bag.Count; i++)
                counts[bag[i].ID] = bag[i].val;
        }
    }

    [Benchmark]
    public void Notice() => MessageMgr.Notify(typeof(AssetNtf), notice);

    static Asset Item(int id) => new() { typ = "item", ID = id, val = 5 };
}
