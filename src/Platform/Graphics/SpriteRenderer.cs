namespace Platform;

/// <summary>Shows a picture in the object's x-y plane, with its pivot at the object's position.</summary>
public sealed class SpriteRenderer : Renderer
{
    public Picture? Picture { get; set; }
    public Color Color { get; set; } = Color.White;
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Scales only the picture, around its pivot. Child objects aren't affected.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>
    /// Whether a camera may come so close that individual pixels would be visible. If it does, the picture is rasterised more finely.
    /// </summary>
    public bool IsSeenCloseUp { get; set; }

    /// <summary>Whether it is highlighted, as part of an object at which the mouse points.</summary>
    internal bool IsLit { get; set; }

    public override Bounds Bounds => TransformedBounds(Transform.LocalToWorld);

    /// <summary>The bounds in the object's own space.</summary>
    public Bounds OwnBounds => TransformedBounds(Matrix4x4.Identity);

    private protected override bool IsEmpty => Picture == null || Color.A <= 0;

    private protected override void Draw(Camera? camera)
    {
        var (corner, right, up) = Place(Picture!, Transform.LocalToWorld);
        float scale = IsSeenCloseUp && camera is not null
            ? camera.PixelsPerUnitAt(Transform.Position) * up.Length() / Picture!.Rect.Height
            : 0;
        var (page, uv) = Picture!.SheetAt(scale);
        Vertex.Quad(Painter.AllocateQuads(1, page, Material, OwnValues), corner, right, up, uv, Vertex.Pack(Color));
        if (IsLit) Vertex.Quad(Painter.AllocateQuads(1, page, Material.Light), corner, right, up, uv, Vertex.Pack(Color));
    }

    Bounds TransformedBounds(in Matrix4x4 matrix)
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
