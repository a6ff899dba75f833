namespace Skeln.Map;

/// <summary>The obstacles of a tile, as triangles in its local coordinates.</summary>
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

    /// <summary>Converts triangles in world coordinates for the tile with this corner. Vertices at the same position are merged.</summary>
    public MapLocalObstacleTileData(
        float tileX, float tileZ, int[] triangleIndices, Vector3[] worldVertices, TemplateOutlineType outlineType, float tileSize)
    {
        (vertices, triangles) = Weld(triangleIndices, worldVertices, corner: new(tileX, 0, tileZ));
        this.outlineType = outlineType;
        this.tileSize = tileSize;
        uvs = UvsOf(vertices);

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

    static (Vector3[] Vertices, int[] Triangles) Weld(int[] triangleIndices, Vector3[] worldVertices, Vector3 corner)
    {
        List<Vector3> vertices = [];
        int[] triangles = Array.ConvertAll(
            triangleIndices, index => Utils.FindOrAddVertex(vertices, worldVertices[index] with { Y = 0 } - corner, .00001f, out _));
        return ([.. vertices], triangles);
    }
}
