/*
 * Keeps vertex data and triangle parts in arrays and passes them to a TriangleBuffer only when
 * drawn. The setters for these copy their input through Store, which marks the mesh as changed,
 * and the next Draw calls Upload to check the indices, pack the vertices and fill the buffer. The
 * parts index the same vertices and lie one after another in the buffer.
 */
namespace Platform;

/// <summary>A surface made of triangles. Spans are copied on assignment.</summary>
public sealed class Mesh : Resource
{
    readonly List<int[]> parts = [];
    readonly TriangleBuffer buffer = new();
    Vector3[] vertices = [];
    Vector2[] uv = [], uv2 = [];
    Color[] colors = [];
    Vertex[] packed = [];

    /// <summary>The triangles of all parts, cached by <see cref="Triangles"/>.</summary>
    int[]? joined;

    bool changed;

    public Mesh(string name = "") => Name = name;

    public ReadOnlySpan<Vector3> Vertices
    {
        get => vertices;
        set
        {
            Store(ref vertices, value);
            Bounds = Bounds.Around(value);
        }
    }

    public ReadOnlySpan<Vector2> Uv { get => uv; set => Store(ref uv, value); }

    /// <summary>Only stored for code that reads the mesh; shaders don't receive it.</summary>
    public ReadOnlySpan<Vector2> Uv2 { get => uv2; set => Store(ref uv2, value); }

    public ReadOnlySpan<Color> Colors { get => colors; set => Store(ref colors, value); }

    /// <summary>Recalculated whenever the vertices are set.</summary>
    public Bounds Bounds { get; set; }

    /// <summary>Clockwise when seen from the front. Reading returns all parts; writing leaves a single one.</summary>
    public ReadOnlySpan<int> Triangles
    {
        // A single part is returned as it is, without joining; no parts give an empty array.
        get => joined ??= parts is [var only] ? only : [.. parts.SelectMany(part => part)];
        set
        {
            if (parts.Count > 1) parts.RemoveRange(1, parts.Count - 1);
            SetTriangles(0, value);
        }
    }

    /// <summary>Sets the triangles of one part. The parts correspond to the renderer's materials.</summary>
    public void SetTriangles(int part, ReadOnlySpan<int> indices)
    {
        while (parts.Count <= part) parts.Add([]);
        int[] stored = parts[part];
        Store(ref stored, indices);
        parts[part] = stored;
        joined = null;
    }

    public void Clear()
    {
        parts.Clear();
        vertices = [];
        uv = [];
        uv2 = [];
        colors = [];
        joined = null;
        Bounds = default;
        changed = true;
    }

    internal void Draw(in Matrix4x4 localToWorld, IReadOnlyList<Material> materials, ShaderValues? own)
    {
        if (changed) Upload();
        if (packed.Length == 0) return;

        // Offset of the part in the joined indices: parts of 6 and 3 indices start at 0 and 6.
        int first = 0;
        for (int i = 0; i < parts.Count; i++)
        {
            int count = parts[i].Length;
            // Parts beyond the last material reuse it: with two materials, part 3 gets
            // materials[1]. Without materials, null is passed.
            var material = materials.Count == 0 ? null : materials[Math.Min(i, materials.Count - 1)];
            Painter.Draw(buffer, first, count, localToWorld, material, own);
            first += count;
        }
    }

    internal override void ReleaseResources() => buffer.Dispose();

    void Store<T>(ref T[] stored, ReadOnlySpan<T> items)
    {
        // Equal lengths overwrite the array in place, which saves an allocation but also changes
        // spans read earlier.
        if (stored.Length == items.Length)
            items.CopyTo(stored);
        else
            stored = items.ToArray();
        changed = true;
    }

    void Upload()
    {
        // Reset before the check, so that bad triangles are logged once per change and not at each
        // draw.
        changed = false;
        // Without vertices, any index is an error. With 4 vertices, indices must be 0 to 3.
        bool lacksVertices = vertices.Length == 0
            ? !Triangles.IsEmpty
            : Triangles.ContainsAnyExceptInRange(0, vertices.Length - 1);
        if (lacksVertices)
        {
            // Makes Draw return early until a later upload succeeds.
            packed = [];
            Log.Error($"The triangles of the mesh \"{Name}\" refer to missing vertices.");
            return;
        }

        Array.Resize(ref packed, vertices.Length);
        // The arrays may differ in length: missing uv become (0, 0), missing colours white, and
        // surplus entries are ignored.
        for (int i = 0; i < packed.Length; i++)
            packed[i] = new(vertices[i], i < uv.Length ? uv[i] : default, i < colors.Length ? colors[i] : Color.White);
        buffer.Upload(packed, Triangles);
    }
}
