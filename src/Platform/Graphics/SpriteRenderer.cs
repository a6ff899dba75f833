namespace Platform;

/// <summary>A picture in the object's x-y plane, with its pivot on the object.</summary>
public sealed class SpriteRenderer : Renderer
{
    public Picture? Picture { get; set; }
    public Color Color { get; set; } = Color.White;
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Only the picture grows, around its pivot; what hangs on the object stays where it is.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>A camera comes so close that one would see its pixels, so it is then drawn more finely.</summary>
    public bool IsSeenCloseUp { get; set; }

    /// <summary>The mouse points at it.</summary>
    internal bool IsLit { get; set; }

    public override Bounds Bounds => BoundsThrough(Transform.LocalToWorld);

    /// <summary>The bounds that it would have if it were neither moved, turned nor scaled.</summary>
    public Bounds OwnBounds => BoundsThrough(Matrix4x4.Identity);

    private protected override bool IsEmpty => Picture == null || Color.A <= 0;

    private protected override void Draw(Camera? camera)
    {
        var (corner, right, up) = Place(Picture!, Transform.LocalToWorld);
        float scale = IsSeenCloseUp && camera is not null
            ? camera.PixelsPerUnitAt(Transform.Position) * up.Length() / Picture!.Rect.Height
            : 0;
        var (page, uv) = Picture!.SheetAt(scale);
        Vertex.Quad(Painter.Quads(1, page, Material, OwnValues), corner, right, up, uv, Vertex.Pack(Color));
        if (IsLit) Vertex.Quad(Painter.Quads(1, page, Material.Light), corner, right, up, uv, Vertex.Pack(Color));
    }

    Bounds BoundsThrough(in Matrix4x4 matrix)
    {
        if (Picture == null) return new(matrix.Translation, default);

        var (corner, right, up) = Place(Picture, matrix);
        return new(corner + (right + up) / 2, Vector3.Abs(right) + Vector3.Abs(up));
    }

    (Vector3 Corner, Vector3 Right, Vector3 Up) Place(Picture picture, in Matrix4x4 matrix)
    {
        var size = picture.Size * Zoom;
        var right = matrix.X.AsVector3() * (FlipX ? -size.X : size.X);
        var up = matrix.Y.AsVector3() * (FlipY ? -size.Y : size.Y);
        return (matrix.Translation - right * picture.Pivot.X - up * picture.Pivot.Y, right, up);
    }
}
