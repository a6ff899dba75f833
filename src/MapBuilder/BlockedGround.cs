using System.Numerics;
using Cfg.H;
using Clipper2Lib;
using Skeln.Map;
using Skeln.Map.config;

namespace MapBuilder;

/// <summary>
/// Where nothing may be built: all but the grounds that world.txt gives to cities, cut into the tiles of the map. Client and server get the
/// same triangles.
/// </summary>
sealed class BlockedGround
{
    /// <summary>The template of tiles without a free spot. Most of them are sea.</summary>
    const int WholeTile = 1;

    readonly int tiles;
    readonly float tileSize;
    readonly int[] templates;
    readonly List<MapTemplateObstacle> obstacles = [];

    public BlockedGround(LandSource land, int tiles, float tileSize)
    {
        this.tiles = tiles;
        this.tileSize = tileSize;
        templates = new int[tiles * tiles];

        var free = Outlines.Of(land.Distances(ground => ground.CityMayStand));
        for (int z = 0; z < tiles; z++)
        {
            var row = Clipper.Intersect([Area(0, z, tiles)], free, FillRule.NonZero);
            for (int x = 0; x < tiles; x++)
                templates[z * tiles + x] = TemplateOf(Clipper.Difference([Area(x, z, 1)], row, FillRule.NonZero), new Vector3(x, 0, z) * tileSize);
        }
    }

    public Skeln.Map.config.MapLocalObstacleManager ForClient() => new()
    {
        regionWidth = tileSize,
        regionHeight = tileSize,
        tiles = templates,
        obstacles = [.. obstacles],
    };

    public byte[] ForServer()
    {
        var byId = obstacles.ToDictionary(obstacle => obstacle.id);
        List<FreeGround.Triangle> triangles = [];
        foreach (var (index, template) in templates.Index())
        {
            if (template == 0) continue;

            var corner = new Vector2(index % tiles, index / tiles) * tileSize;
            var vertices = byId[template].vertices;
            foreach (int[] triangle in byId[template].triangleIndices.Chunk(3))
                triangles.Add(new(At(triangle[0]), At(triangle[1]), At(triangle[2])));

            Vector2 At(int vertex) => corner + new Vector2(vertices[vertex].X, vertices[vertex].Z);
        }

        return FreeGround.Write(tiles * tileSize, triangles.ToArray());
    }

    int TemplateOf(Paths64 blocked, Vector3 corner)
    {
        if (blocked.Count == 0) return 0;

        double tileArea = Math.Pow(Utils.UpScale(tileSize), 2);
        bool isWhole = Clipper.Area(blocked) == tileArea;
        if (isWhole && obstacles.Exists(obstacle => obstacle.id == WholeTile)) return WholeTile;

        var polygons = blocked.Select(PolygonAlgorithm.ToPolygon).ToList();
        var outer = polygons.Where((_, i) => Clipper.IsPositive(blocked[i])).ToList();
        var holes = polygons.Where((_, i) => !Clipper.IsPositive(blocked[i])).ToList();
        Triangulator.Delaunay(outer, holes, out var vertices, out int[]? indices);
        if (vertices == null || indices is null or []) throw new InvalidDataException($"The blocked ground of the tile at {corner.X}, {corner.Z} can't be cut into triangles.");

        int id = isWhole ? WholeTile : WholeTile + 1 + obstacles.Count;
        obstacles.Add(new() { id = id, vertices = Array.ConvertAll(vertices, vertex => vertex - corner), triangleIndices = indices });
        return id;
    }

    Path64 Area(int x, int z, int columns) => PolygonAlgorithm.CreateBoundsPath(x * tileSize, z * tileSize, (x + columns) * tileSize, (z + 1) * tileSize);
}
