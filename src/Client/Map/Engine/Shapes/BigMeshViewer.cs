namespace Skeln.Map;

/// <summary>Shows a large mesh in a single transparent colour, slightly above the ground.</summary>
public sealed class BigMeshViewer
{
    const int MaxIndicesPerPart = 30000;
    const float AboveGround = .6f;

    SceneObject? meshObject;

    public SceneObject? sceneObject => meshObject.Alive;
    public Mesh? mesh => meshObject.Alive?.Get<MeshRenderer>().Mesh;
    public bool active { get => meshObject.Alive is { Active: true }; set => meshObject.Alive?.Active = value; }

    /// <summary>Assigns the mesh to a renderer, in parts that share one material.</summary>
    public static void Fill(MeshRenderer renderer, Mesh mesh, ReadOnlySpan<int> indices, Material material)
    {
        int parts = 0;
        for (int first = 0; first < indices.Length; first += MaxIndicesPerPart)
            mesh.SetTriangles(parts++, indices.Slice(first, Math.Min(MaxIndicesPerPart, indices.Length - first)));

        renderer.Mesh = mesh;
        renderer.Materials = [.. Enumerable.Repeat(material, parts)];
    }

    /// <summary>Replaces the current mesh. Without vertices, nothing is shown.</summary>
    public void Create(SceneObject? parentObject, string name, Vector3[]? vertices, int[] indices, Color color)
    {
        OnDestroy();
        if (vertices == null) return;

        meshObject = new(name);
        meshObject.Transform.Position = new(0, AboveGround, 0);
        meshObject.SetParent(parentObject);

        var renderer = meshObject.Add<MeshRenderer>();
        var mesh = new Mesh(name) { Vertices = vertices };
        var material = new Material(Shader.Find("Gridwright/ColorTransparent")!) { Color = color };
        Fill(renderer, mesh, indices, material);
    }

    public void OnDestroy()
    {
        mesh.Alive?.Destroy();
        meshObject.Alive?.DestroyNow();
        meshObject = null;
    }
}
