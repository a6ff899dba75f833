namespace Platform;

/// <summary>Draws copies of the graphic below it, all in one colour.</summary>
public abstract class Underlay : MeshEffect
{
    public Color Color { get; set => Restyle(ref field, value); } = Color.Black with { A = .5f };
    public Vector2 Distance { get; set => Restyle(ref field, value); } = new(1, -1);

    /// <summary>Adds a copy below the mesh for each offset.</summary>
    protected void AddCopies(QuadMesh mesh, params ReadOnlySpan<Vector2> offsets)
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

    protected void Restyle<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) MarkDirty();
    }
}

/// <summary>Draws four copies, one towards each corner.</summary>
public class Outline : Underlay
{
    public override void Change(QuadMesh mesh) =>
        AddCopies(mesh, Distance, Distance with { X = -Distance.X }, Distance with { Y = -Distance.Y }, -Distance);
}

/// <summary>Draws a single copy.</summary>
public class Shadow : Underlay
{
    public override void Change(QuadMesh mesh) => AddCopies(mesh, Distance);
}
