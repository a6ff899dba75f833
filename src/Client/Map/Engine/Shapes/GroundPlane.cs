/*
 * Builds flat rectangular meshes through GroundSheets, alone or on a scene object with a picture.
 */
namespace Skeln.Map;

/// <summary>Makes pictures that lie flat over the map.</summary>
static class GroundPlane
{
    /// <summary>The picture is initially hidden.</summary>
    public static SceneObject Create(string name, Vector2 size, Texture picture)
    {
        var plane = new SceneObject(name) { Active = false };
        var renderer = plane.Add<MeshRenderer>();
        renderer.Mesh = CreateMesh(size);
        renderer.Material = new(Shader.Find("Gridwright/DiffuseTransparent")!) { MainTexture = picture };
        return plane;
    }

    /// <summary>
    /// The rectangle runs from the local origin to the size, so an object's position is its lower
    /// left corner, not its centre.
    /// </summary>
    public static Mesh CreateMesh(Vector2 size)
    {
        var mesh = new Mesh("Ground plane");
        var sheet = new GroundSheets();
        sheet.Add(new(0, 0, size.X, size.Y));
        sheet.Fill(mesh);
        return mesh;
    }
}
