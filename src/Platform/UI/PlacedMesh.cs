using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// The quads of a graphic in its own space, and the same quads in the space of its root canvas. Each is only updated when necessary.
/// </summary>
sealed class PlacedMesh(Graphic graphic)
{
    readonly QuadMesh mesh = new();
    readonly List<(Texture? Page, int Start, int Count)> runs = new(1);

    /// <summary>If any of these values changes, the quads are rebuilt.</summary>
    (Rect Rect, int Generation) builtFor;

    /// <summary>If any of these values changes, the quads are only transformed again. Null forces that.</summary>
    (Matrix4x4 Matrix, Color Tint)? placedFor;

    /// <summary>The node's scale for which the quads are built.</summary>
    float zoom = 1;

    /// <summary>The node's scale at the last update.</summary>
    float lastSeenZoom = 1;

    /// <summary>Incremented whenever all graphics have to be rebuilt.</summary>
    public static int Generation { get; set; }

    public Vertex[] Vertices { get; private set; } = [];
    public Rect Bounds { get; private set; }

    /// <summary>The ranges of Vertices that share a texture.</summary>
    public ReadOnlySpan<(Texture? Page, int Start, int Count)> Runs => CollectionsMarshal.AsSpan(runs);

    /// <summary>Returns false if a new scale isn't stable yet. It must then be called again in the next frame.</summary>
    public bool Update(in Matrix4x4 matrix, Color tint, float canvasScale)
    {
        bool settled = FollowZoom(matrix);
        var current = (graphic.RectTransform.Rect, Generation);
        if (graphic.NeedsBuild || current != builtFor || graphic.PixelScale != canvasScale * zoom)
        {
            builtFor = current;
            graphic.PixelScale = canvasScale * zoom;
            placedFor = null;
            graphic.Rebuild(mesh);
            FindRuns();
        }

        if (placedFor != (matrix, tint)) Place(matrix, tint);
        return settled;
    }

    // Letters and pictures are only rasterised for a new scale once it is stable, not for each frame of an animation.
    bool FollowZoom(in Matrix4x4 matrix)
    {
        float seen = Math.Max(matrix.X.AsVector3().Length(), matrix.Y.AsVector3().Length());
        bool steady = seen == lastSeenZoom || !Host.IsDrawingEnabled;
        lastSeenZoom = seen;

        float targetZoom = Math.Clamp(MathF.Round(seen * 100) / 100, .2f, 4);
        bool looksAlike = !graphic.NeedsExactPixels && targetZoom != 1 && targetZoom / zoom is > .75f and < 1.1f;
        if (targetZoom == zoom || looksAlike) return true;

        if (steady) zoom = targetZoom;
        return steady;
    }

    void FindRuns()
    {
        runs.Clear();
        Texture? main = null;
        var built = mesh.Vertices;
        for (int i = 0; i + 4 <= built.Length; i += 4)
        {
            var page = built[i].Page ?? (main ??= graphic.MainTexture);
            if (runs is [.., var last] && ReferenceEquals(last.Page, page))
                runs[^1] = last with { Count = last.Count + 4 };
            else
                runs.Add((page, i, 4));
        }
    }

    void Place(in Matrix4x4 matrix, Color tint)
    {
        placedFor = (matrix, tint);
        var built = mesh.Vertices;
        if (Vertices.Length < built.Length) Vertices = new Vertex[built.Length];

        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        for (int i = 0; i < built.Length; i++)
        {
            var position = Vector3.Transform(new Vector3(built[i].Position, 0), matrix);
            Vertices[i] = new Vertex(position, built[i].Uv, built[i].Color * tint);
            min = Vector3.MinNative(min, position);
            max = Vector3.MaxNative(max, position);
        }

        Bounds = built.IsEmpty ? default : Rect.Between(min.XY, max.XY);
    }
}
