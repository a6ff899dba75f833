using Clipper2Lib;
using Skeln.Map;
using Skeln.Map.Geo;
using Skeln.Map.Nav;

namespace MapBuilder;

/// <summary>
/// The ground where troops can walk, as triangles: the types of ground that world.txt allows for them, without the rivers. Each region has
/// its own type and number, starting with 1, so that it can be closed.
/// </summary>
static class WalkableGround
{
    /// <summary>Corners that are closer than this are merged. In the integer units of the polygons.</summary>
    const double Grain = 100;

    /// <param name="margin">How far the walkable ground stays away from the edge of its terrain, in units.</param>
    public static MeshCfg Build(WorldPlan plan, LandSource land, float margin, Paths64 rivers)
    {
        List<(int Land, Paths64 Ground)> lands = [];
        var ground = Outlines.Of(Array.ConvertAll(land.Distances(ground => ground.IsWalkable), height => height - margin));
        var rest = Clipper.Difference(ground, rivers, FillRule.NonZero);

        // Start with the last region, since nested regions come after the ones that contain them.
        for (int i = plan.Regions.Count; i > 0; i--)
        {
            var within = Outlines.Of(land.Distances(plan.Regions[i - 1]));
            lands.Add((i, Clipper.Intersect(rest, within, FillRule.NonZero)));
            rest = Clipper.Difference(rest, within, FillRule.NonZero);
        }

        lands.Add((0, rest));
        ShareCorners([.. lands.SelectMany(part => part.Ground)]);
        return ToMesh(lands, plan.Regions.Count);
    }

    /// <summary>Adds the corners of adjacent regions to each other. Otherwise, their triangles wouldn't be connected.</summary>
    static void ShareCorners(List<Path64> polygons)
    {
        List<Point64> corners = [];
        foreach (var polygon in polygons)
        {
            for (int i = 0; i < polygon.Count; i++)
            {
                int existing = corners.FindIndex(corner => Distance(corner, polygon[i]) < Grain);
                if (existing < 0)
                    corners.Add(polygon[i]);
                else
                    polygon[i] = corners[existing];
            }
        }

        foreach (var polygon in polygons)
        {
            for (int i = polygon.Count - 1; i >= 0; i--)
            {
                Point64 from = polygon[i], to = polygon[(i + 1) % polygon.Count];
                polygon.InsertRange(i + 1, corners.Where(corner => IsBetween(corner, from, to)).OrderBy(corner => Distance(corner, from)));
            }
        }
    }

    static bool IsBetween(Point64 corner, Point64 from, Point64 to)
    {
        if (corner == from || corner == to) return false;

        double length = Distance(from, to);
        double sideX = to.X - from.X, sideY = to.Y - from.Y;
        double wayX = corner.X - from.X, wayY = corner.Y - from.Y;
        double along = (wayX * sideX + wayY * sideY) / length;
        double beside = (wayX * sideY - wayY * sideX) / length;
        return along > 0 && along < length && Math.Abs(beside) < Grain;
    }

    static double Distance(Point64 a, Point64 b) => double.Hypot(a.X - b.X, a.Y - b.Y);

    static MeshCfg ToMesh(List<(int Land, Paths64 Ground)> lands, int landCount)
    {
        OrderedDictionary<Coord, int> corners = [];
        List<int> triangles = [];
        List<ushort> types = [];
        List<MeshCfg.RegionRange> regions = [];
        foreach (var (land, ground) in lands)
        {
            Triangulator.Delaunay(ground, out var vertices, out int[]? indices);
            if (vertices == null || indices is null or []) continue;

            triangles.AddRange(indices.Select(index => IndexOf(GeoUtils.Vector3ToCoord(vertices[index]))));
            types.AddRange(Enumerable.Repeat((ushort)land, indices.Length / 3));
            if (land > 0) regions.Add(new(types.Count - 1, land));
        }

        return new()
        {
            Vertices = [.. corners.Keys],
            Triangles = [.. triangles],
            TriangleTypes = [.. types],
            DefaultTypeSettings = [.. Enumerable.Range(0, landCount + 1).Select(land => new TriangleTypeSetting { typeID = (ushort)land })],
            Regions = [.. regions],
        };

        int IndexOf(Coord corner)
        {
            corners.TryAdd(corner, corners.Count);
            return corners[corner];
        }
    }
}
