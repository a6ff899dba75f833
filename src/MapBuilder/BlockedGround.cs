using Cfg.H;
using Clipper2Lib;
using Skeln.Map;

namespace MapBuilder;

/// <summary>
/// The ground where building is blocked: rivers, roads and all types of ground that world.txt doesn't allow for cities. Client and server
/// use the same triangles.
/// </summary>
sealed class BlockedGround
{
    /// <summary>Width of the squares that the ground is divided into, to avoid long triangles.</summary>
    const int SquareSize = 360;

    readonly float mapSize;
    readonly List<Vector3> vertices = [];
    readonly List<int> indices = [];

    public BlockedGround(LandSource land, LandLines lines, float mapSize)
    {
        this.mapSize = mapSize;
        var free = Clipper.Difference(Outlines.Of(land.Distances(ground => ground.AllowsCity)), lines.Blocked, FillRule.NonZero);
        for (float z = 0; z < mapSize; z += SquareSize)
        {
            var row = Clipper.Intersect([PolygonAlgorithm.CreateBoundsPath(0, z, mapSize, z + SquareSize)], free, FillRule.NonZero);
            for (float x = 0; x < mapSize; x += SquareSize)
                Add(Clipper.Difference([PolygonAlgorithm.CreateBoundsPath(x, z, x + SquareSize, z + SquareSize)], row, FillRule.NonZero));
        }
    }

    public Skeln.Map.config.MapGlobalObstacleManager ForClient() =>
        new() { obstacleVertices = [.. vertices], obstacleIndices = [.. indices] };

    public byte[] ForServer()
    {
        FreeGround.Triangle[] triangles =
        [
            .. indices.Chunk(3).Select(corners => new FreeGround.Triangle(At(corners[0]), At(corners[1]), At(corners[2]))),
        ];
        return FreeGround.Write(mapSize, triangles);

        Vector2 At(int vertex) => new(vertices[vertex].X, vertices[vertex].Z);
    }

    void Add(Paths64 blocked)
    {
        Triangulator.Delaunay(blocked, out var corners, out int[]? triangles);
        if (corners == null || triangles == null) return;

        indices.AddRange(triangles.Select(corner => corner + vertices.Count));
        vertices.AddRange(corners);
    }
}
