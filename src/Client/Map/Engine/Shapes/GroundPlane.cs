namespace Skeln.Map;

/// <summary>A picture laid flat over the map.</summary>
static class GroundPlane
{
    /// <summary>Hidden at first.</summary>
    public static SceneObject Create(string name, Vector2 size, SceneObject? parent, Texture picture)
    {
        var plane = new SceneObject(name, parent) { Active = false };
        var renderer = plane.Add<MeshRenderer>();
        renderer.Mesh = CreateMesh(size);
        renderer.Material = new(Shader.Find("Gridwright/DiffuseTransparent")!) { MainTexture = picture };
        return plane;
    }

    public static Mesh CreateMesh(Vector2 size) => new("Ground plane")
    {
        Vertices = [default, new(0, 0, size.Y), size.OnGround, new(size.X, 0, 0)],
        Uv = [default, new(0, 1), new(1, 1), new(1, 0)],
        Triangles = [0, 1, 2, 0, 2, 3],
    };
}
