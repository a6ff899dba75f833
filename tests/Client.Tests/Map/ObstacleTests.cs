using Skeln.Map;

namespace Client.Tests;

public class ObstacleTests
{
    const string Folder = "Assets/Res/map/main";

    /// <summary>
    /// Also checks that both are right: a point well inside one type of ground in land.png is free if world.txt says so, except for rivers
    /// and roads.
    /// </summary>
    [Fact]
    public void Client_and_server_agree_on_city_positions_at_a_thousand_points()
    {
        var client = LoadMainMapObstacles();
        var server = FreeGround.Read(new FolderTableSource(Repo.Content));
        var plan = new WorldPlan(File.ReadAllText($"{Repo.Content}/{Folder}/{WorldPlan.FileName}"));
        var land = new LandSource(plan, File.ReadAllBytes($"{Repo.Content}/{Folder}/{WorldPlan.LandFile}"));
        float[] toRim = land.Distances(ground => ground.AllowsCity);
        var dice = new Random(5);
        int free = 0, clear = 0, onLines = 0;
        for (int i = 0; i < 1000; i++)
        {
            float x = 1900 + 3400 * dice.NextSingle();
            float z = 1900 + 3400 * dice.NextSingle();
            bool isFree = server.IsFree(x, z);
            Assert.True(
                isFree != client.IsTriangleIntersectedWithCircle(x, z, FreeGround.CityRadius), $"{x}, {z}: the server says {isFree}");

            if (isFree) free++;
            float distance = toRim[(int)(z / LandSource.Cell) * LandSource.Side + (int)(x / LandSource.Cell)];
            if (MathF.Abs(distance) < 20) continue;

            clear++;
            Assert.True(distance > 0 || !isFree, $"{x}, {z} lies {distance} within free ground");
            if (distance > 0 && !isFree) onLines++;
        }

        Assert.InRange(free, 300, 700);
        Assert.InRange(clear, 500, 1000);
        Assert.InRange(onLines, 1, 40);
    }

    [Theory]
    [InlineData(0, 0, 5, true)] // in the first region, and over the border
    [InlineData(50, 50, 5, false)]
    [InlineData(95, 50, 5, false)] // touches the obstacle's edge
    [InlineData(95, 60, 5, false)] // must not find the next row's first tile
    [InlineData(95.1f, 50, 5, true)]
    [InlineData(20, 62, 5, true)] // beside the obstacle in the second row
    [InlineData(20, 40, 5, false)]
    public void A_circle_collides_with_the_obstacles_of_the_regions_it_touches(float x, float z, float radius, bool expected)
    {
        var manager = new MapLocalObstacleManager(
            new(100, 100), 50, 50, [0, 0, 7, 0],
            new Dictionary<int, (Vector3[], int[])> { [7] = ([new(0, 0, 15), new(0, 0, 45), new(30, 0, 15)], [0, 1, 2]) });

        Assert.Equal(expected, manager.IsIntersectedWithObstacles(x, z, radius));
    }

    [Theory]
    [InlineData(90, 50, 5, false)]
    [InlineData(90, 50, 15, true)]
    public void A_round_map_ends_at_its_circle(float x, float z, float radius, bool expected) =>
        Assert.Equal(expected, !new MapArea(100, 100, IsCircle: true).ContainsCircle(x, z, radius));

    [Theory]
    [InlineData(3, 2, true)]
    [InlineData(4, 2, false)]
    [InlineData(10, 1, true)] // beyond the last column
    [InlineData(-1, 3, true)]
    public void A_set_obstacle_bit_blocks_its_cell(int x, int y, bool expected)
    {
        var manager = new MapGlobalObstacleManager(new(100, 100), "", [], [], new byte[13], gridSize: 10);
        manager.SetObstacle(3, 2, 10);

        Assert.Equal(128, manager.obstacleGrids[2]);
        Assert.Equal(expected, manager.IsCollidedWithObstacle(x, y));
    }

    [Fact]
    public void A_triangle_tree_reports_the_bounds_of_its_ground()
    {
        var tree = new TriangleQuadTree();
        Assert.Equal(default, tree.bounds);

        tree.Create(new(10, 20), new(30, 40), null, null, startIndex: 0, endIndex: -1, maxDepth: 2, addVertex: false);
        Assert.Equal(new(10, 20, 30, 40), tree.bounds);
    }

    static TriangleQuadTree LoadMainMapObstacles()
    {
        var data = MapBinaryImporterManager.Read(File.ReadAllBytes($"{Repo.Content}/{Folder}/{MapCoreDef.MAP_DATA_FILE_NAME}"));
        var record = data.globalObstacleManager;
        data.OnDestroy();
        var tree = new TriangleQuadTree();
        tree.Create(default, new(data.map.width), record.obstacleVertices, record.obstacleIndices, 0, record.obstacleIndices.Length - 1, 4,
            addVertex: false);
        return tree;
    }
}
