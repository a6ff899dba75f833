namespace Skeln.Map;

/// <summary>The areas where building isn't possible, region by region. Regions with the same template have the same obstacles.</summary>
public sealed class MapLocalObstacleManager
{
    const int TreeDepth = 4;

    readonly MapArea map;
    readonly Dictionary<int, MapLocalObstacleTileData> tilesByTemplate = [];
    readonly Dictionary<int, TriangleQuadTree> quadTrees = [];
    readonly MapLocalObstacleViewer obstacleViewer = new(MapModule.defaultObstacleMaterial);

    /// <param name="tiles">The template id of each region, row by row; 0 for none. Empty for a map without local obstacles.</param>
    /// <param name="templateObstacles">The obstacles of each template, in its local coordinates.</param>
    public MapLocalObstacleManager(
        MapArea map, float regionWidth, float regionHeight, int[] tiles,
        IReadOnlyDictionary<int, (Vector3[] Vertices, int[] Triangles)> templateObstacles)
    {
        this.map = map;
        this.regionWidth = regionWidth;
        this.regionHeight = regionHeight;
        this.tiles = tiles;
        horizontalRegionCount = (int)MathF.Ceiling(map.Width / regionWidth);
        verticalRegionCount = (int)MathF.Ceiling(map.Height / regionHeight);
        foreach (int id in tiles.Distinct())
        {
            if (!templateObstacles.TryGetValue(id, out var mesh)) continue;

            tilesByTemplate[id] = new(mesh.Vertices, mesh.Triangles, TemplateOutlineType.ObjectPlacementObstacle, regionWidth);
            quadTrees[id] = new();
            quadTrees[id].Create(
                default, new(regionWidth, regionHeight), mesh.Vertices, mesh.Triangles, 0, mesh.Triangles.Length - 1, TreeDepth,
                addVertex: false);
        }
    }

    public int horizontalRegionCount { get; }
    public int verticalRegionCount { get; }
    public float regionWidth { get; }
    public float regionHeight { get; }
    public int[] tiles { get; }
    public IReadOnlyDictionary<int, MapLocalObstacleTileData> templateTileDatas => tilesByTemplate;
    public string obstacleMaterialPath => obstacleViewer.obstacleMaterialPath;

    /// <summary>Also returns true if the circle extends beyond the map, unless the map has no local obstacles.</summary>
    public bool IsIntersectedWithObstacles(float centerX, float centerZ, float radius)
    {
        if (tiles.Length == 0) return false;
        if (!map.ContainsCircle(centerX, centerZ, radius)) return true;

        var center = new Vector2(centerX, centerZ);
        var extent = new Vector2(radius);
        foreach (var (x, z) in RegionsBetween(center - extent, center + extent))
        {
            var local = center - CornerOf(x, z);
            if (TreeAt(x, z)?.IsTriangleIntersectedWithCircle(local.X, local.Y, radius) == true) return true;
        }

        return false;
    }

    public bool IsIntersectedWithObstacles(List<Vector3> convexPolygon, Rect polygonBounds)
    {
        foreach (var (x, z) in RegionsBetween(polygonBounds.Min, polygonBounds.Max))
        {
            if (TreeAt(x, z) is not { } tree) continue;

            var corner = CornerOf(x, z);
            var local = convexPolygon.ConvertAll(point => point - corner.OnGround);
            var localBounds = Rect.Between(polygonBounds.Min - corner, polygonBounds.Max - corner);
            if (tree.IsTriangleIntersectedWithConvexPolygon(local, localBounds)) return true;
        }

        return false;
    }

    public (int X, int Z) GetRegionIndex(float posX, float posZ) =>
        ((int)MathF.Floor(posX / regionWidth), (int)MathF.Floor(posZ / regionHeight));

    /// <summary>Returns an object that shows the obstacles of a template, or null if it has none.</summary>
    public SceneObject? RequireObstacleView(int modelTemplateID) =>
        tilesByTemplate.TryGetValue(modelTemplateID, out var data) ? obstacleViewer.Require(modelTemplateID, data) : null;

    public void ReleaseObstacleView(int modelTemplateID, SceneObject? sceneObject)
    {
        if (sceneObject.Alive is not { } view) return;

        view.Active = false;
        view.SetParent(null);
        obstacleViewer.Release(modelTemplateID, view);
    }

    public void OnDestroy() => obstacleViewer.OnDestroy();

    /// <summary>Returns the regions touched by the rectangle between two corners, including those outside the map.</summary>
    Rect2D RegionsBetween(Vector2 min, Vector2 max)
    {
        var (minX, minZ) = GetRegionIndex(min.X, min.Y);
        var (maxX, maxZ) = GetRegionIndex(max.X, max.Y);
        return new(minX, minZ, maxX, maxZ);
    }

    Vector2 CornerOf(int x, int z) => new(x * regionWidth, z * regionHeight);

    /// <summary>Returns the triangles of a region's obstacles. Null if it has none, and outside the map.</summary>
    TriangleQuadTree? TreeAt(int x, int z)
    {
        if (tiles.Length == 0 || (uint)x >= horizontalRegionCount || (uint)z >= verticalRegionCount)
            return null;

        int index = x + z * horizontalRegionCount;
        if (index < tiles.Length) return quadTrees.GetValueOrDefault(tiles[index]);

        Log.Info($"invalid idx {index}, {x}_{z}, {horizontalRegionCount}, {tiles.Length}");
        return null;
    }
}
