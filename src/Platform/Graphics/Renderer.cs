namespace Platform;

/// <summary>Draws something in the world. Sorted together with canvases by layer, order and distance.</summary>
public abstract class Renderer : Component, IDrawable
{
    Material[] materials = [];
    Material? ownMaterial;
    ShaderValues? values;
    Canvas? outerCanvas;

    /// <summary>Shared, so changes affect all renderers with this material. Null for a plain tinted picture.</summary>
    public Material? Material
    {
        get => materials is [var first, ..] ? first : null;
        set
        {
            if (!ReferenceEquals(value, Material))
                materials = value is null ? [] : [value, .. materials.Skip(1)];
        }
    }

    /// <summary>The materials, one for each part of a mesh.</summary>
    public IReadOnlyList<Material> Materials { get => materials; set => materials = [.. value]; }

    /// <summary>Shader values for this renderer only, which avoid a copy of the material.</summary>
    public ShaderValues Values => values ??= new();

    public int SortingLayer { get; set; }
    public int SortingOrder { get; set; }

    /// <summary>In world space.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Null if there are none, so that renderers that look alike can be drawn in one batch.</summary>
    private protected ShaderValues? OwnValues => values is { IsEmpty: false } ? values : null;

    private protected abstract bool IsEmpty { get; }

    /// <summary>The point whose distance from the camera determines the drawing order.</summary>
    private protected virtual Vector3 SortPoint => Transform.Position;

    /// <summary>Returns a copy of the material for this renderer only. If <see cref="Material"/> was set since, copies it again.</summary>
    public Material OwnMaterial()
    {
        if (ownMaterial == null || ownMaterial != Material)
        {
            ownMaterial = new(Material ?? Material.Default);
            Material = ownMaterial;
        }

        return ownMaterial;
    }

    /// <summary>True inside a canvas if this object, or one above it, has a z scale of 0. That hides canvases, too.</summary>
    bool IsFlattened => outerCanvas is not null && Transform.LocalToWorld.Z.AsVector3() == Vector3.Zero;

    bool IDrawable.IsVisibleTo(Camera? camera)
    {
        if (IsEmpty || IsFlattened) return false;

        bool isOverlaid = outerCanvas is { Mode: CanvasMode.Overlay };
        if (camera is null) return isOverlaid;

        return !isOverlaid && camera.Shows(SceneObject.Layer) && camera.Sees(Bounds);
    }

    SortKey IDrawable.SortKeyFor(Camera? camera) =>
        new(SortingLayer, SortingOrder, camera?.DistanceOf(SortPoint) ?? 0, IsRenderer: true, Material?.Queue ?? Material.ClearQueue);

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
