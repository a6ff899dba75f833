namespace Skeln.UI;

/// <summary>
/// An outline made of eight copies around the graphic, with an optional shadow. It can also move the graphic, and scale it around a point
/// of its bounding box.
/// </summary>
public sealed class BetterOutline : Outline
{
    /// <summary>Factor for the offset of the diagonal copies, which would otherwise be farther away than the others.</summary>
    const float Diagonal = .707f;

    public bool m_bShadow { get; set => Restyle(ref field, value); }

    /// <summary>Vertical offset of the shadow; positive values point up.</summary>
    public float m_fShadowOffset { get; set => Restyle(ref field, value); }

    public Vector2 m_TextOffset { get; set => Restyle(ref field, value); }
    public Vector2 m_TextScale { get; set => Restyle(ref field, value); } = Vector2.One;

    /// <summary>The fixed point of the scaling, as a fraction of the bounding box.</summary>
    public Vector2 m_TextScaleUV { get; set => Restyle(ref field, value); } = new(.5f);

    public override void Change(QuadMesh mesh)
    {
        if (mesh.Vertices.Length == 0) return;

        Place(mesh);
        var (x, y) = (Distance.X, Distance.Y);
        var slant = Distance * Diagonal;
        var other = slant with { Y = -slant.Y };
        AddCopies(mesh, -slant, -other, other, slant, new(-x, 0), new(x, 0), new(0, -y), new(0, y));
        if (!m_bShadow) return;

        var offset = new Vector2(0, m_fShadowOffset);
        AddCopies(mesh, offset);
    }

    void Place(QuadMesh mesh)
    {
        if (m_TextScale == Vector2.One && m_TextOffset == default) return;

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var vertex in mesh.Vertices)
        {
            min = Vector2.Min(min, vertex.Position);
            max = Vector2.Max(max, vertex.Position);
        }

        var pivot = min + (max - min) * m_TextScaleUV;
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position = pivot + m_TextScale * (vertex.Position - pivot) + m_TextOffset;
    }
}
