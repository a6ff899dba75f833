namespace Platform;

/// <summary>Draws something in the world. Sorted together with canvases by layer, order and distance.</summary>
public abstract class Renderer : Component, IDrawable
{
    Material[] materials = [];
    Material? ownMaterial;
    ShaderValues? values;
    Canvas? outerCanvas;

    /// <summary>Shared: a change shows on all who use it. Null is the plain tinted picture.</summary>
    public Material? Material
    {
        get => materials is [var first, ..] ? first : null;
        set
        {
            if (!ReferenceEquals(value, Material))
                materials = value is null ? [] : [value, .. materials.Skip(1)];
        }
    }

    /// <summary>One for each part of a mesh.</summary>
    public IReadOnlyList<Material> Materials { get => materials; set => materials = [.. value]; }

    /// <summary>For this renderer only, without a copy of the material.</summary>
    public ShaderValues Values => values ??= new();

    public int SortingLayer { get; set; }
    public int SortingOrder { get; set; }

    /// <summary>In the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Null while there are none, so that renderers which look alike are drawn in one go.</summary>
    private protected ShaderValues? OwnValues => values is { IsEmpty: false } ? values : null;

    private protected abstract bool IsEmpty { get; }

    /// <summary>The point whose distance from the camera decides the order.</summary>
    private protected virtual Vector3 SortPoint => Transform.Position;

    /// <summary>A copy of the material for this renderer, made at the first call.</summary>
    public Material OwnMaterial()
    {
        if (ownMaterial == null || ownMaterial != Material)
            Material = ownMaterial = new(Material ?? Material.Default);
        return ownMaterial;
    }

    /// <summary>A canvas without depth shows nothing, nor does what flies about in it.</summary>
    bool IsFlattened => outerCanvas is not null && Transform.LocalToWorld.Z.AsVector3() == Vector3.Zero;

    bool IDrawable.IsSeenBy(Camera? camera)
    {
        if (IsEmpty || IsFlattened) return false;

        bool overlaid = outerCanvas is { Mode: CanvasMode.Overlay };
        return camera is null ? overlaid : !overlaid && camera.Shows(SceneObject.Layer) && camera.Sees(Bounds);
    }

    SortKey IDrawable.SortKeyFor(Camera? camera) =>
        new(SortingLayer, SortingOrder, camera?.DistanceOf(SortPoint) ?? 0, Renderer: true, Material?.Queue ?? Material.ClearQueue);

    void IDrawable.Draw(Camera? camera) => Draw(camera);

    protected override void OnEnable()
    {
        FindOuterCanvas();
        Drawables.Add(this);
    }

    protected override void OnDisable() => Drawables.Remove(this);

    internal override void OnParentChanged() => FindOuterCanvas();

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        if (((Renderer)original).OwnValues is { } others) Values.CopyFrom(others);
    }

    private protected abstract void Draw(Camera? camera);

    void FindOuterCanvas()
    {
        outerCanvas = null;
        for (var canvas = SceneObject.FindAbove<Canvas>(); canvas is not null; canvas = canvas.SceneObject.Parent?.FindAbove<Canvas>())
            outerCanvas = canvas;
    }
}

/// <summary>A picture in the object's x-y plane, with its pivot on the object.</summary>
public sealed class SpriteRenderer : Renderer
{
    static Material? light;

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

    /// <summary>As if it were neither moved, turned nor scaled.</summary>
    public Bounds OwnBounds => BoundsThrough(Matrix4x4.Identity);

    private protected override bool IsEmpty => Picture == null || Color.A <= 0;

    private protected override void Draw(Camera? camera)
    {
        var (corner, right, up) = Place(Picture!, Transform.LocalToWorld);
        float scale = IsSeenCloseUp && camera is not null
            ? camera.PixelsPerUnitAt(Transform.Position) * up.Length() / Picture!.Rect.Height
            : 0;
        var (page, uv) = Picture!.CloseUp(scale);
        Vertex.Quad(Painter.Quads(1, page, Material, OwnValues), corner, right, up, uv, Vertex.Pack(Color));
        if (!IsLit) return;

        light = light.Alive ?? new Material(Shader.Find("UI/Light")!);
        Vertex.Quad(Painter.Quads(1, page, light, null), corner, right, up, uv, Vertex.Pack(Color));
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

public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }

    public override Bounds Bounds => (Mesh?.Bounds ?? default).Through(Transform.LocalToWorld);

    private protected override bool IsEmpty => Mesh == null;
    private protected override Vector3 SortPoint => Bounds.Center;

    private protected override void Draw(Camera? camera) => Mesh!.Draw(Transform.LocalToWorld, Materials, OwnValues);
}
