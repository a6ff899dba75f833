namespace Skeln.Map;

/// <summary>Collects rectangles on the ground, to draw them as a single mesh.</summary>
sealed class GroundSheets
{
    static readonly Vector2[] wholePicture = CornersOf(new(0, 0, 1, 1));

    readonly List<Vector3> corners = [];
    readonly List<Vector2> uvs = [];
    readonly List<int> triangles = [];

    public bool IsEmpty => corners.Count == 0;

    /// <summary>Returns the corners clockwise, starting with the lower left one.</summary>
    public static Vector2[] CornersOf(Rect area) => [area.Min, new(area.Min.X, area.Max.Y), area.Max, new(area.Max.X, area.Min.Y)];

    /// <param name="picture">The positions of the corners in the picture; null for the whole picture.</param>
    public void Add(Rect area, Vector2[]? picture = null)
    {
        int first = corners.Count;
        foreach (var corner in CornersOf(area)) corners.Add(corner.OnGround);
        uvs.AddRange(picture ?? wholePicture);
        triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>Replaces the contents of the mesh.</summary>
    public void Fill(Mesh mesh)
    {
        mesh.Clear();
        mesh.Vertices = corners.ToArray();
        mesh.Uv = uvs.ToArray();
        mesh.Triangles = triangles.ToArray();
    }
}
