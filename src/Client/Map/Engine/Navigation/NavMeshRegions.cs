namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>Finds the regions of the walkable ground at a position. Lengths are in units.</summary>
public sealed class NavMeshRegions
{
    const int TreeDepth = 5;

    readonly List<(TriangleQuadTree Triangles, int Id)> regions = [];

    public NavMeshRegions(MeshCfg cfg, Vector2 mapSize)
    {
        var places = Array.ConvertAll(cfg.Vertices, GeoUtils.CoordToVector3);
        int first = 0;
        foreach (var region in cfg.Regions)
        {
            var tree = new TriangleQuadTree();
            tree.Create(default, mapSize, places, cfg.Triangles, 3 * first, 3 * region.LastTriangle + 2, TreeDepth, addVertex: false);
            first = region.LastTriangle + 1;
            regions.Add((tree, region.RegionID));
        }
    }

    /// <summary>Returns 0 outside all regions.</summary>
    public int GetIntersectedRegionID(float centerX, float centerZ) =>
        regions.Find(region => region.Triangles.IsTriangleIntersectedWithPoint(centerX, centerZ)).Id;

    /// <summary>Returns null if the circle doesn't touch any region.</summary>
    public List<int>? GetIntersectedRegionIDs(float centerX, float centerZ, float radius)
    {
        var touched = regions.FindAll(region => region.Triangles.IsTriangleIntersectedWithCircle(centerX, centerZ, radius));
        return touched.Count > 0 ? touched.ConvertAll(region => region.Id) : null;
    }
}
