namespace Skeln.UI;

/// <summary>
/// An outline of eight copies all round, with a shadow below it if wanted. It can also move the graphic and scale it about a point of its
/// own box.
/// </summary>
public sealed class BetterOutline : Outline
{
    /// <summary>How far the diagonal copies go, so that all stand equally far away.</summary>
    const float Diagonal = .707f;

    public bool m_bShadow { get; set => Restyle(ref field, value); }

    /// <summary>Upward.</summary>
    public float m_fShadowOffset { get; set => Restyle(ref field, value); }

    public Vector2 m_TextOffset { get; set => Restyle(ref field, value); }
    public Vector2 m_TextScale { get; set => Restyle(ref field, value); } = Vector2.One;

    /// <summary>The point that stays, as a share of the box.</summary>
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

        var below = new Vector2(0, m_fShadowOffset);
        AddCopies(mesh, below);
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
