namespace Skeln.Map;

/// <summary>Makes pictures that lie flat over the map.</summary>
static class GroundPlane
{
    /// <summary>The picture is hidden at first.</summary>
    public static SceneObject Create(string name, Vector2 size, SceneObject? parent, Texture picture)
    {
        var plane = new SceneObject(name, parent) { Active = false };
        var renderer = plane.Add<MeshRenderer>();
        renderer.Mesh = CreateMesh(size);
        renderer.Material = new(Shader.Find("Gridwright/DiffuseTransparent")!) { MainTexture = picture };
        return plane;
    }

    public static Mesh CreateMesh(Vector2 size)
    {
        var mesh = new Mesh("Ground plane");
        var sheet = new GroundSheets();
        sheet.Add(new(0, 0, size.X, size.Y));
        sheet.Fill(mesh);
        return mesh;
    }
}

/// <summary>Collects rectangles that lie on the ground, to be drawn as one.</summary>
sealed class GroundSheets
{
    static readonly Vector2[] wholePicture = CornersOf(new(0, 0, 1, 1));

    readonly List<Vector3> corners = [];
    readonly List<Vector2> uvs = [];
    readonly List<int> triangles = [];

    public bool IsEmpty => corners.Count == 0;

    /// <summary>Begins with the lower left corner and goes clockwise.</summary>
    public static Vector2[] CornersOf(Rect area) => [area.Min, new(area.Min.X, area.Max.Y), area.Max, new(area.Max.X, area.Min.Y)];

    /// <param name="picture">The corners' places in the picture; null for the whole picture.</param>
    public void Add(Rect area, Vector2[]? picture = null)
    {
        int first = corners.Count;
        foreach (var corner in CornersOf(area)) corners.Add(corner.OnGround);
        uvs.AddRange(picture ?? wholePicture);
        triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>Replaces all that the mesh held.</summary>
    public void Fill(Mesh mesh)
    {
        mesh.Clear();
        mesh.Vertices = corners.ToArray();
        mesh.Uv = uvs.ToArray();
        mesh.Triangles = triangles.ToArray();
    }
}
