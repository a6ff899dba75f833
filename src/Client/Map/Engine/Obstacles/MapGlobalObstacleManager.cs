namespace Skeln.Map;

/// <summary>The areas of the whole map where building isn't possible, as triangles and as a grid of blocked or free cells.</summary>
public sealed class MapGlobalObstacleManager
{
    const int TreeDepth = 4;

    readonly MapArea map;
    readonly TriangleQuadTree quadTree = new();
    SceneObject? obstacleObject;

    public MapGlobalObstacleManager(
        MapArea map, string obstacleMaterialPath, Vector3[] obstacleVertices, int[] obstacleIndices, byte[] gridObstacles, float gridSize)
    {
        this.map = map;
        this.obstacleMaterialPath = obstacleMaterialPath;
        InitGridObstacles(gridObstacles, gridSize);
        if (obstacleVertices.Length == 0) return;

        quadTree.Create(default, new(map.Width, map.Height), obstacleVertices, obstacleIndices, 0, obstacleIndices.Length - 1, TreeDepth,
            addVertex: false);
        if (obstacleIndices.Length > 0)
            CreateObstacleView(obstacleMaterialPath, obstacleVertices, obstacleIndices);
    }

    /// <summary>One bit per cell, row by row; set if the cell is blocked. Empty if there is no grid.</summary>
    public byte[] obstacleGrids { get; private set; } = [];

    /// <summary>The side length of a cell. Changing it clears the grid.</summary>
    public float gridSize
    {
        get;
        set
        {
            if (Utils.Approximately(field, value)) return;

            field = value;
            obstacleGrids = [];
        }
    }

    public string obstacleMaterialPath { get; }
    public Mesh? obstacleMesh => obstacleObject.Alive?.Get<MeshRenderer>().Mesh;

    /// <summary>Whether the triangles are shown. Has no effect if there are none.</summary>
    public bool IsGlobalObstaclesVisible
    {
        get => obstacleObject.Alive is { Active: true };
        set => obstacleObject.Alive?.Active = value;
    }

    int CellsPerRow => gridSize > 0 ? (int)MathF.Ceiling(map.Width / gridSize) : 0;
    int CellsPerColumn => gridSize > 0 ? (int)MathF.Ceiling(map.Height / gridSize) : 0;

    /// <summary>Also returns true if the circle extends beyond the map.</summary>
    public bool IsIntersectedWithObstacles(float centerX, float centerZ, float radius) =>
        !map.ContainsCircle(centerX, centerZ, radius) || quadTree.IsTriangleIntersectedWithCircle(centerX, centerZ, radius);

    public bool IsIntersectedWithObstacles(List<Vector3> convexPolygon, Rect polygonBounds) =>
        quadTree.IsTriangleIntersectedWithConvexPolygon(convexPolygon, polygonBounds);

    /// <summary>Cells outside the map count as blocked, unless there is no grid at all.</summary>
    public bool IsCollidedWithObstacle(int gx, int gy)
    {
        if (obstacleGrids.Length == 0) return false;
        if ((uint)gx >= CellsPerRow || (uint)gy >= CellsPerColumn) return true;

        int bit = gx + gy * CellsPerRow;
        return bit / 8 >= obstacleGrids.Length || (obstacleGrids[bit / 8] >> bit % 8 & 1) != 0;
    }

    public void SetObstacle(int x, int y, int horizontalGridCount)
    {
        int bit = x + y * horizontalGridCount;
        obstacleGrids[bit / 8] |= (byte)(1 << bit % 8);
    }

    public void InitGridObstacles(byte[] gridObstacles, float gridSize)
    {
        this.gridSize = gridSize;
        if (gridObstacles.Length > 0) obstacleGrids = gridObstacles;
    }

    public SceneObject? GetObstacleView() => obstacleObject.Alive;

    /// <summary>Creates the mesh for showing the triangles. It is hidden at first. A second call replaces it.</summary>
    public void CreateObstacleView(string mtlPath, Vector3[] vertices, int[] indices)
    {
        if (obstacleObject == null)
            obstacleObject = new("Global Obstacle View", Map.currentMap?.root) { Active = false };
        var renderer = obstacleObject.GetOrAdd<MeshRenderer>();
        renderer.Mesh.Alive?.Destroy();

        var mesh = new Mesh("Global obstacles") { Vertices = vertices, Uv = MapLocalObstacleTileData.UvsOf(vertices) };
        var material = ObstacleMaterial.Load(mtlPath == "" ? MapModule.defaultObstacleMaterial : mtlPath);
        BigMeshViewer.Fill(renderer, mesh, indices, material);
    }

    public void OnDestroy()
    {
        obstacleObject.Alive?.Destroy();
        quadTree.Reset();
    }
}
