namespace Platform;

/// <summary>Four copies of the graphic under it, one towards each corner.</summary>
public class Outline : MeshEffect
{
    public Color Color { get; set => Restyle(ref field, value); } = Color.Black with { A = .5f };
    public Vector2 Distance { get; set => Restyle(ref field, value); } = new(1, -1);

    public override void Change(QuadMesh mesh) =>
        Underlay(mesh, Distance, Distance with { X = -Distance.X }, Distance with { Y = -Distance.Y }, -Distance);

    /// <summary>Lays a copy in the own colour under the mesh for each offset.</summary>
    protected void Underlay(QuadMesh mesh, params ReadOnlySpan<Vector2> offsets)
    {
        int count = mesh.Vertices.Length;
        foreach (var _ in offsets) mesh.Add(mesh.Vertices[..count]);
        for (int copy = 0; copy < offsets.Length; copy++)
        {
            foreach (ref var vertex in mesh.Vertices.Slice(copy * count, count))
            {
                vertex.Position += offsets[copy];
                vertex.Color = Color with { A = Color.A * vertex.Color.A };
            }
        }
    }

    void Restyle<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) MarkDirty();
    }
}

/// <summary>One copy of the graphic under it.</summary>
public class Shadow : Outline
{
    public override void Change(QuadMesh mesh) => Underlay(mesh, Distance);
}
