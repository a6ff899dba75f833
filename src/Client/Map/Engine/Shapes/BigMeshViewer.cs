namespace Skeln.Map;

/// <summary>Shows a large mesh in one transparent colour, a little above the ground.</summary>
public sealed class BigMeshViewer
{
    const int LongestPart = 30000;
    const float AboveGround = .6f;

    SceneObject? mMeshObject;

    public SceneObject? sceneObject => mMeshObject.Alive;
    public Mesh? mesh => mMeshObject.Alive?.Get<MeshRenderer>().Mesh;
    public bool active { get => mMeshObject.Alive is { Active: true }; set => mMeshObject.Alive?.Active = value; }

    /// <summary>In parts that any graphics card takes, all with one material.</summary>
    public static void Fill(MeshRenderer renderer, Mesh mesh, ReadOnlySpan<int> indices, Material material)
    {
        int parts = 0;
        for (int first = 0; first < indices.Length; first += LongestPart)
            mesh.SetTriangles(parts++, indices.Slice(first, Math.Min(LongestPart, indices.Length - first)));

        renderer.Mesh = mesh;
        renderer.Materials = [.. Enumerable.Repeat(material, parts)];
    }

    /// <summary>In place of what it showed before. Without vertices it shows nothing.</summary>
    public void Create(SceneObject? parentObject, string name, Vector3[]? vertices, int[] indices, Color color)
    {
        OnDestroy();
        if (vertices == null) return;

        mMeshObject = new(name);
        mMeshObject.Transform.Position = new(0, AboveGround, 0);
        mMeshObject.SetParent(parentObject);
        Fill(mMeshObject.Add<MeshRenderer>(), new(name) { Vertices = vertices }, indices, new(Shader.Find("Gridwright/ColorTransparent")!) { Color = color });
    }

    public void OnDestroy()
    {
        mesh.Alive?.Destroy();
        mMeshObject.Alive?.DestroyNow();
        mMeshObject = null;
    }
}
