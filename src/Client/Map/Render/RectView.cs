namespace Render;

/// <summary>The outline of a rectangle on the ground.</summary>
public sealed class RectView
{
    const float LineWidth = .1f;

    /// <summary>Each side lies between two inner corners (0 to 3) and the outer ones beside them (4 to 7).</summary>
    static readonly int[] triangles = [4, 5, 1, 4, 1, 0, 5, 6, 2, 5, 2, 1, 6, 7, 3, 6, 3, 2, 7, 4, 0, 7, 0, 3];

    readonly Mesh mesh;
    readonly MeshRenderer renderer;

    public RectView(string name)
    {
        mesh = new(name);
        renderer = new SceneObject(name).Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Material = new(Shader.Find("Unlit/Color")!);
    }

    public bool active { get => renderer.SceneObject.Active; set => renderer.SceneObject.Active = value; }

    public Material? material { get => renderer.Material; set => renderer.Material = value; }

    /// <param name="position">The corner from which the rectangle extends to the right and towards the camera.</param>
    public void DrawRect(Vector3 position, float width, float height)
    {
        var outer = position + new Vector3(-LineWidth, 0, LineWidth);
        mesh.Vertices = [.. Corners(position, width, height), .. Corners(outer, width + 2 * LineWidth, height + 2 * LineWidth)];
        mesh.Triangles = triangles;
    }

    public void Destroy()
    {
        renderer.SceneObject.Destroy();
        mesh.Destroy();
    }

    /// <summary>Clockwise, seen from above.</summary>
    static Vector3[] Corners(Vector3 first, float width, float height)
    {
        Vector3 right = new(width, 0, 0), near = new(0, 0, -height);
        return [first, first + right, first + right + near, first + near];
    }
}
