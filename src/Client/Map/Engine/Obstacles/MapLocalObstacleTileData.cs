namespace Skeln.Map;

/// <summary>The obstacles of a tile, as triangles within it.</summary>
public sealed class MapLocalObstacleTileData
{
    public MapLocalObstacleTileData(Vector3[] vertices, int[] indices, TemplateOutlineType outlineType, float tileSize)
    {
        this.vertices = vertices;
        triangles = indices;
        this.outlineType = outlineType;
        this.tileSize = tileSize;
        uvs = UvsOf(vertices);
    }

    /// <summary>Takes triangles in world coordinates, for the tile with that corner. Vertices in the same place are merged.</summary>
    public MapLocalObstacleTileData(
        float tileX, float tileZ, int[] triangleIndices, Vector3[] worldVertices, TemplateOutlineType outlineType, float tileSize)
        : this(Weld(triangleIndices, worldVertices, new(tileX, 0, tileZ), out int[] welded), welded, outlineType, tileSize)
    {
        bool isWithinTile = Array.TrueForAll(vertices, corner => Utils.PointInRect2D(corner.XZ, default, new(tileSize)));
        if (!isWithinTile) Log.Error($"{outlineType} outline vertex is out of range!");
    }

    public Vector3[] vertices { get; }
    public int[] triangles { get; }
    public TemplateOutlineType outlineType { get; }
    public float tileSize { get; }

    /// <summary>In units, from the lower left corner of all vertices.</summary>
    public Vector2[] uvs { get; }

    internal static Vector2[] UvsOf(Vector3[] vertices)
    {
        var corner = Utils.CalculateRect(vertices).Min;
        return Array.ConvertAll(vertices, vertex => vertex.XZ - corner);
    }

    static Vector3[] Weld(int[] triangleIndices, Vector3[] worldVertices, Vector3 corner, out int[] welded)
    {
        List<Vector3> vertices = [];
        welded = Array.ConvertAll(
            triangleIndices, index => Utils.FindOrAddVertex(vertices, worldVertices[index] with { Y = 0 } - corner, .00001f, out _));
        return [.. vertices];
    }
}

/// <summary>A thing has two outlines.</summary>
public enum TemplateOutlineType
{
    /// <summary>Troops go round this one.</summary>
    NavMeshObstacle,

    /// <summary>Nothing may be built within this one.</summary>
    ObjectPlacementObstacle,
}

/// <summary>Makes obstacles visible. Views that aren't shown any more are kept for the next tile of the same template.</summary>
public sealed class MapLocalObstacleViewer(string materialPath)
{
    readonly Dictionary<int, Stack<SceneObject>> poolObjects = [];

    public string obstacleMaterialPath => materialPath;

    public SceneObject Require(int modelTemplateID, MapLocalObstacleTileData tileData) =>
        poolObjects.TryGetValue(modelTemplateID, out var idle) && idle.TryPop(out var view) ? view : CreateObstacleView(tileData);

    public void Release(int modelTemplateID, SceneObject view) => poolObjects.GetOrAdd(modelTemplateID).Push(view);

    public SceneObject CreateObstacleView(MapLocalObstacleTileData tileData)
    {
        var view = new SceneObject("Obstacle View");
        var renderer = view.Add<MeshRenderer>();
        renderer.Mesh = new("Obstacles") { Vertices = tileData.vertices, Uv = tileData.uvs, Triangles = tileData.triangles };
        renderer.Materials = [ObstacleMaterial.Load(materialPath)];
        return view;
    }

    public void OnDestroy()
    {
        foreach (var view in poolObjects.Values.SelectMany(idle => idle)) view.Destroy();
        poolObjects.Clear();
    }
}

static class ObstacleMaterial
{
    static Material? veil;

    /// <summary>Gives a reddish veil if the material is missing.</summary>
    public static Material Load(string path)
    {
        if (path != "" && MapModuleResourceMgr.LoadMaterial(path).Alive is { } material) return material;
        if (veil == null)
            veil = new(Shader.Find("Sprites/Default")!) { Name = "Obstacles", Color = new(.8f, .23f, .18f, .45f) };
        return veil;
    }
}
