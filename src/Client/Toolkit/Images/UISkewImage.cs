/*
 * Shifts the vertices that the base class has built by one offset per corner, and each offset
 * setter marks the image dirty.
 */
namespace Skeln.UI;

/// <summary>A raw image whose four corners can be moved.</summary>
public sealed class UISkewImage : SkelnRawImage
{
    public Vector3 OffsetLeftButtom { get; set => Move(ref field, value); }

    public Vector3 OffsetLeftTop { get; set => Move(ref field, value); }

    public Vector3 OffsetRightTop { get; set => Move(ref field, value); }

    public Vector3 OffsetRightButtom { get; set => Move(ref field, value); }

    protected override void Build(QuadMesh mesh)
    {
        base.Build(mesh);
        // The order must match that of the vertices from the base class, since offsets are
        // assigned by index.
        ReadOnlySpan<Vector3> offsets = [OffsetLeftButtom, OffsetLeftTop, OffsetRightTop, OffsetRightButtom];
        var vertices = mesh.Vertices;
        // Vertices after the fourth share the last offset; Z is dropped.
        for (int i = 0; i < vertices.Length; i++) vertices[i].Position += offsets[Math.Min(i, 3)].XY;
    }

    void Move(ref Vector3 corner, Vector3 offset)
    {
        corner = offset;
        MarkDirty();
    }
}
