using System.Numerics;

namespace Platform;

/// <summary>Sorted together with canvases by layer, order, distance.</summary>
public abstract class Renderer : Component
{
    /// <summary>Shared: a change shows on all who use it.</summary>
    public Material? Material { get; set; }
    public IReadOnlyList<Material> Materials { get; set; } = null!;
    /// <summary>A copy for this renderer, made at the first call.</summary>
    public Material OwnMaterial() => null!;
    /// <summary>For this renderer only, without a copy: the cheap way to tint.</summary>
    public ShaderValues Values => null!;
    public int SortingLayer { get; set; }
    public int SortingOrder { get; set; }
    public Bounds Bounds => default;
}

public sealed class SpriteRenderer : Renderer
{
    public Picture? Picture { get; set; }
    public Color Color { get; set; }
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }
}

public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }
}

/// <summary>Points in the world.</summary>
public sealed class LineRenderer : Renderer
{
    public ReadOnlySpan<Vector3> Points { get => default; set { } }
    public float Width { get; set; }
    public Color Color { get; set; }
}

public sealed class TrailRenderer : Renderer
{
    public float Width { get; set; }
    public float Lifetime { get; set; }
    /// <summary>Clear before enabling it again.</summary>
    public void Clear() { }
}
