using System.Numerics;

namespace Platform;

/// <summary>Spans are copied on assignment; Bounds follow Vertices.</summary>
public sealed class Mesh : Resource
{
    public Mesh(string name = "") { }
    public ReadOnlySpan<Vector3> Vertices { get => default; set { } }
    public ReadOnlySpan<Vector2> Uv { get => default; set { } }
    public ReadOnlySpan<Vector2> Uv2 { get => default; set { } }
    public ReadOnlySpan<Color> Colors { get => default; set { } }
    public Bounds Bounds { get; set; }
    /// <summary>Clockwise seen from the front.</summary>
    public ReadOnlySpan<int> Triangles { get => default; set { } }
    /// <summary>A part for each material of the renderer.</summary>
    public void SetTriangles(int part, ReadOnlySpan<int> indices) { }
    public void Clear() { }
}
