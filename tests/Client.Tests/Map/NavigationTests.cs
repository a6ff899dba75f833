using Skeln.Map;
using Skeln.Map.Geo;
using Skeln.Map.Nav;
using Coord = Skeln.Map.Geo.Coord;

namespace Client.Tests;

public class NavigationTests
{
    const string Folder = "Assets/Res/map/main";

    /// <summary>
    /// A ring of ground around a lake, 100 units wide. Each of its eight triangles has a type of its own. The first four belong to
    /// region 11, the others to region 12. Corners 0 to 3 are at the outer edge, 4 to 7 at the lake.
    /// </summary>
    static readonly MeshCfg aroundLake = new()
    {
        Vertices = [At(0, 0), At(100, 0), At(100, 100), At(0, 100), At(40, 40), At(60, 40), At(60, 60), At(40, 60)],
        Triangles = [0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7],
        TriangleTypes = [0, 1, 2, 3, 4, 5, 6, 7],
        DefaultTypeSettings = [null, .. Enumerable.Range(1, 7).Select(type => new TriangleTypeSetting { typeID = (ushort)type })],
        Regions = [new(3, 11), new(7, 12)],
    };

    [Fact]
    public void A_route_bends_just_off_the_corner_and_switches_sides_when_a_region_closes()
    {
        var ways = NaviMgr.Create(100000, 100000, MeshCfg.CreateMeshCfg("mesh.bytes", aroundLake.Save()));
        Coord west = At(20, 45), east = At(80, 45);

        // The path goes south of the lake, past its two lower corners.
        var way = ways.Route(west, east);
        Assert.Equal((west, east), (way[0], way[^1]));
        Assert.All(way.Skip(1).SkipLast(1), bend => Assert.InRange(bend.Z, 38000, 40000));
        Assert.Equal([At(20, 45), At(20, 50)], ways.Route(At(20, 45), At(20, 50)));

        ways.SetRegionState(1, enable: false);
        Assert.False(ways.GetRegionState(1));
        Assert.All(ways.Route(west, east).Skip(1).SkipLast(1), bend => Assert.InRange(bend.Z, 60000, 62000));

        ways.SetRegionState(5, enable: false);
        Assert.Empty(ways.Route(west, east));
        Assert.Empty(ways.Route(west, At(50, 50))); // into the lake
        ways.SetRegionState(1, enable: true);
        Assert.Equal(way, ways.Route(west, east));
    }

    [Fact]
    public void A_region_is_found_by_a_point_and_by_a_circle()
    {
        var regions = new NavMeshRegions(MeshCfg.CreateMeshCfg("mesh.bytes", aroundLake.Save()), new(100, 100));

        Assert.Equal([11, 12, 0],
            [regions.GetIntersectedRegionID(50, 20), regions.GetIntersectedRegionID(50, 80), regions.GetIntersectedRegionID(50, 50)]);
        Assert.Equal([11, 12], regions.GetIntersectedRegionIDs(50, 50, 11));
        Assert.Null(regions.GetIntersectedRegionIDs(50, 50, 5));
    }

    [Fact]
    public void A_mesh_can_be_read_from_text()
    {
        var mesh = MeshCfg.CreateMeshCfg("mesh.json",
            """
            [{ "id": 3, "vertices": [{ "x": 1 }, { "x": 2, "z": 3 }, { "z": 4 }],
               "triangles": [[0, 1, 2]], "triangletypes": null }]
            """u8.ToArray());

        Assert.Equal([new(1, 0), new(2, 3), new(0, 4)], mesh.Vertices);
        Assert.Equal([0, 1, 2], mesh.Triangles);
    }

    /// <summary>Corner and region numbers out of range, and files cut off at any point.</summary>
    [Fact]
    public void A_broken_mesh_is_refused()
    {
        byte[] whole = aroundLake.Save();
        for (int length = 8; length < whole.Length - 1; length += 5) AssertRejected(whole[..length]);

        AssertRejected(new MeshCfg { Vertices = [default, default, default], Triangles = [0, 1, 3], TriangleTypes = [0] }.Save());
        AssertRejected(new MeshCfg
        {
            Vertices = [default, default, default],
            Triangles = [0, 1, 2],
            TriangleTypes = [0],
            Regions = [new(1, 1)],
        }.Save());

        static void AssertRejected(byte[] file) => Assert.Throws<InvalidDataException>(() => MeshCfg.CreateMeshCfg("mesh.bytes", file));
    }

    /// <summary>A path between two places exists exactly if land.png connects them, and none of its legs leaves the ground.</summary>
    [Fact]
    public void On_the_main_map_routes_exist_wherever_the_ground_is_connected()
    {
        Assert.InRange(LoadMainMapMesh().Triangles.Length / 3, 100, 10000);
        var ways = LoadMainMapNavigation();
        var plan = new WorldPlan(File.ReadAllText($"{Repo.Content}/{Folder}/{WorldPlan.FileName}"));
        var land = new LandSource(plan, File.ReadAllBytes($"{Repo.Content}/{Folder}/{WorldPlan.LandFile}"));
        float[] toRim = land.Distances(ground => ground.IsWalkable);
        int[] pieces = ConnectedRegionsOf(toRim);

        var dice = new Random(3);
        int found = 0;
        double longest = 0;
        for (int i = 0; i < 300; i++)
        {
            Vector2 from = Place(), to = Place();
            if (DistanceToEdge(from) < 15 || DistanceToEdge(to) < 15) continue;

            var way = ways.Route(GeoUtils.Vector3ToCoord(from.OnGround), GeoUtils.Vector3ToCoord(to.OnGround));
            bool isSamePiece = pieces[IndexOf(from)] == pieces[IndexOf(to)];
            Assert.True(way.Count > 0 == isSamePiece, $"{from} to {to}: {way.Count} points, in one piece: {isSamePiece}");
            if (way.Count == 0) continue;

            found++;
            double length = 0;
            for (int leg = 1; leg < way.Count; leg++)
            {
                var start = GeoUtils.CoordToVector3(way[leg - 1]).XZ;
                var end = GeoUtils.CoordToVector3(way[leg]).XZ;
                length += Vector2.Distance(start, end);
                for (float at = 0; at < 1; at += 4 / Math.Max(4, Vector2.Distance(start, end)))
                {
                    Assert.True(
                        DistanceToEdge(Vector2.Lerp(start, end, at)) > -8,
                        $"{from} to {to} leaves the ground at {Vector2.Lerp(start, end, at)}");
                }
            }

            longest = Math.Max(longest, length / Vector2.Distance(from, to));
        }

        Assert.InRange(found, 50, 300);
        Assert.InRange(longest, 1, 3); // Rivers force detours over the next bridge.

        Vector2 Place() => new(2000 + 3200 * dice.NextSingle(), 2000 + 3200 * dice.NextSingle());
        float DistanceToEdge(Vector2 place) => toRim[IndexOf(place)];
        static int IndexOf(Vector2 place) =>
            (int)MathF.Round(place.Y / LandSource.Cell) * LandSource.Side + (int)MathF.Round(place.X / LandSource.Cell);
    }

    /// <summary>Cities and monsters are placed at whole units, where many edges of triangles run.</summary>
    [Fact]
    public void Every_possible_city_position_is_walkable()
    {
        var tables = new TableSet(new FolderTableSource(Repo.Content));
        var free = FreeGround.Read(new FolderTableSource(Repo.Content));
        var ways = LoadMainMapNavigation();
        for (int x = FreeGround.FieldStart; x < FreeGround.FieldEnd; x += 5)
        {
            for (int z = FreeGround.FieldStart; z < FreeGround.FieldEnd; z += 5)
                if (free.IsFree(x, z)) Assert.True(ways.IsWalkable(At(x, z)), $"{x}, {z}");
        }

        // This area's building stands off the walkable ground, with water in between.
        var area = tables.Find<CUnionWarArea>(12)!;
        Coord building = At(area.CoordX, area.CoordY);
        Assert.False(ways.IsWalkable(building));
        Assert.True(tables.RouteBetween(At(3000, 2600), building).Count > 3);
    }

    /// <summary>Routes on which a faulty search would make a long detour in one direction.</summary>
    [Theory]
    [InlineData(3977827, 3422077, 3723140, 3367939, 270)]
    [InlineData(3222175, 3908215, 3341143, 3396537, 535)]
    [InlineData(2872820, 2507944, 3241311, 2735237, 620)]
    public void The_route_back_is_the_same_short_route(int x, int z, int toX, int toZ, double longest)
    {
        var tables = new TableSet(new FolderTableSource(Repo.Content));
        Coord here = new(x, z), there = new(toX, toZ);
        var way = tables.RouteBetween(here, there);

        double length = way.Zip(way.Skip(1), (from, to) => (to - from).Length()).Sum() / 1000;
        Assert.InRange(length, 1, longest);
        Assert.Equal(way.Reverse(), tables.RouteBetween(there, here));
    }

    [Fact]
    public void A_river_is_crossed_on_its_bridge()
    {
        var ways = LoadMainMapNavigation();
        var lines = SplineFile.Read(File.ReadAllBytes($"{Repo.Content}/{Folder}/{MapCoreDef.MAP_SPLINE_FILE_NAME}"));
        var bridge = lines.Objects.First(line => line.TemplatePath.Contains("bridge")).Position;

        var way = ways.Route(
            GeoUtils.Vector3ToCoord(bridge + new Vector3(-25, 0, 25)), GeoUtils.Vector3ToCoord(bridge + new Vector3(25, 0, 25)));

        var bends = way.ConvertAll(GeoUtils.CoordToVector3);
        Assert.True(bends.Count > 2);
        Assert.Contains(bends, bend => Vector3.Distance(bend, bridge) < 7);
    }

    static NaviMgr LoadMainMapNavigation() => NaviMgr.Create(7200000, 7200000, LoadMainMapMesh());

    static MeshCfg LoadMainMapMesh() =>
        MeshCfg.CreateMeshCfg("mesh.bytes", File.ReadAllBytes($"{Repo.Content}/{Folder}/{MapCoreDef.MAP_NAV_MESH_DATA_FILE_NAME}"));

    /// <summary>Numbers the connected pieces of ground, where the distance to the edge is positive.</summary>
    static int[] ConnectedRegionsOf(float[] distances)
    {
        int[] pieces = new int[distances.Length];
        int piece = 0;
        for (int first = 0; first < distances.Length; first++)
        {
            if (distances[first] <= 0 || pieces[first] != 0) continue;

            piece++;
            Stack<int> open = new([first]);
            while (open.TryPop(out int cell))
            {
                if (distances[cell] <= 0 || pieces[cell] != 0) continue;

                pieces[cell] = piece;
                foreach (int side in (int[])[1, -1, LandSource.Side, -LandSource.Side])
                    open.Push(cell + side);
            }
        }

        return pieces;
    }

    static Coord At(int x, int z) => new(x * 1000, z * 1000);
}
