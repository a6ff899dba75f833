using BenchmarkDotNet.Attributes;
using Common;
using cspb;
using Logic;

namespace Benchmarks;

/// <summary>
/// Handles the server's answer for a full view of the map. The client already has many more entities. The baseline only stores the records.
/// </summary>
public class MapEntityBenchmarks
{
    const int Known = 2000, Seen = 300;

    readonly Dictionary<long, EntityInfo> store = [];
    readonly WildMapViewAck view = new() { entities = [.. Enumerable.Range(1, Seen).Select(Thing)] };

    [GlobalSetup]
    public void Fill()
    {
        if (!LMapEntityManager.I.Inited) LMapEntityManager.I.Init();
        MessageMgr.Notify(typeof(WildMapViewAck), new WildMapViewAck { entities = [.. Enumerable.Range(1, Known).Select(Thing)] });
    }

    [Benchmark(Baseline = true)]
    public void Store()
    {
        foreach (var entity in view.entities) store[entity.ID] = entity;
    }

    [Benchmark]
    public void Answer() => MessageMgr.Notify(typeof(WildMapViewAck), view);

    static EntityInfo Thing(int id) => new()
    {
        ID = id,
        type = MapUnitPlayerCity,
        position = new PositionInfo { position = new Coord { X = id * 1000 } },
    };
}
