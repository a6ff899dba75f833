using System.Numerics;

namespace Platform;

public abstract class Graphic : Component
{
    /// <summary>Tint multiplies Color: fades write it, nobody reads it as the colour.</summary>
    public Color Color { get; set; }
    public Color Tint { get; set; }
    /// <summary>Touchable is off unless the template says touch; on for HitArea and in controls.</summary>
    public bool Culled { get; set; }
    public bool Touchable { get; set; }
    /// <summary>Null = the default one.</summary>
    public virtual Material? Material { get; set; }
    public virtual Texture? MainTexture => default;
    /// <summary>Before drawing, only when dirty.</summary>
    protected virtual void Build(QuadMesh mesh) { }
    public void MarkDirty(bool layout = false) { }
}

/// <summary>Four each, as WorldCorners.</summary>
public sealed class QuadMesh
{
    public Span<UIVertex> Vertices => default;
    public void Add(ReadOnlySpan<UIVertex> quads) { }
    public void Clear() { }
}

/// <summary>Page: null = MainTexture; the glyphs of a text may lie on several.</summary>
public record struct UIVertex(Vector2 Position, Vector2 Uv, Color Color, Texture? Page = null);

/// <summary>Runs after Build of the graphic beside it.</summary>
public abstract class MeshEffect : Component
{
    public abstract void Change(QuadMesh mesh);
}
