using BenchmarkDotNet.Attributes;
using Skeln.Map;
using Skeln.Map.Nav;
using Testing;

namespace Benchmarks;

/// <summary>Paths on the main map, as the client calculates them for previews of marches, and the server for the marches.</summary>
public class NavigationBenchmarks
{
    const int MapSize = 7200000;

    readonly byte[] file = File.ReadAllBytes($"{Repo.Content}/Assets/Res/map/main/{MapCoreDef.MAP_NAV_MESH_DATA_FILE_NAME}");
    NaviMgr ways = null!;

    readonly byte[] map = File.ReadAllBytes($"{Repo.Content}/Assets/Res/map/main/{MapCoreDef.MAP_DATA_FILE_NAME}");

    [GlobalSetup]
    public void SetUp() => ways = CreateNavigation();

    [Benchmark]
    public NaviMgr CreateNavigation() => NaviMgr.Create(MapSize, MapSize, MeshCfg.CreateMeshCfg("", file));

    /// <summary>Reads all records of the map file.</summary>
    [Benchmark]
    public int ReadMap()
    {
        var records = MapBinaryImporterManager.Read(map);
        records.OnDestroy();
        return records.modelTemplates.modelTemplates.Length;
    }

    [Benchmark]
    public int AcrossMap() => ways.Route(new(2100000, 3000000), new(5000000, 4000000)).Count;

    [Benchmark]
    public int ToNeighbour() => ways.Route(new(3000000, 3000000), new(3040000, 3030000)).Count;
}

/// <summary>
/// The longest path through a full city, from one corner to the opposite one around long rows of houses. It should take less than 2 ms and
/// allocate little more than its result.
/// </summary>
public class CityPathBenchmarks
{
    const int Size = 50;

    readonly Logic.CMCtrl city = new(Size, Size, [.. Enumerable.Repeat(Logic.CityGround.TCommon, Size * Size)]);

    [GlobalSetup]
    public void Build()
    {
        // The rows reach alternate edges, so that the path winds between them.
        for (int row = 0; row < 12; row++)
        {
            city.PlaceBuilding(
                row + 1, new(4 * row + 1, row % 2, 3, Size - 1), Logic.BuildingCollisionClass.Do, Logic.BuildingPathFindingClass.Do);
        }
    }

    [Benchmark]
    public int LongestPath() => city.FindPath(0, 0, Size - 1, Size - 1)!.Count;
}
