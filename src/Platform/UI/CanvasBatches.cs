using System.Runtime.InteropServices;

namespace Platform;

/// <summary>What quads must have in common to be drawn in one call. Clip is in the space of the root canvas.</summary>
readonly record struct BatchState(Texture? Page, Material? Material, Rect? Clip, StencilMode Stencil, int Masks);

/// <summary>The vertices of one canvas, kept on the graphics card and grouped into few draw calls.</summary>
sealed class CanvasBatches : IDisposable
{
    /// <summary>How many earlier draw calls are checked for a match.</summary>
    const int MaxLookBack = 12;

    readonly List<Batch> batches = [];
    readonly List<(Vertex[] Source, int Start, int Count, int Batch)> pieces = [];
    Vertex[] vertices = [];
    int vertexCount;
    QuadBuffer? buffer;
    bool uploaded;

    public int Count => batches.Count;
    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, vertexCount);

    public void Begin()
    {
        batches.Clear();
        vertexCount = 0;
    }

    public void Add(PlacedMesh mesh, BatchState state)
    {
        foreach (var (page, start, count) in mesh.Runs)
        {
            int index = BatchFor(state with { Page = page }, mesh.Bounds);
            ref var batch = ref CollectionsMarshal.AsSpan(batches)[index];
            batch.Bounds = batch.Bounds.Join(mesh.Bounds);
            batch.Count += count;
            pieces.Add((mesh.Vertices, start, count, index));
            vertexCount += count;
        }
    }

    /// <summary>Arranges the vertices so that those of each batch are contiguous.</summary>
    public void End()
    {
        if (vertices.Length < vertexCount) vertices = new Vertex[vertexCount + vertexCount / 2];

        var all = CollectionsMarshal.AsSpan(batches);
        int first = 0;
        foreach (ref var batch in all)
        {
            batch.First = first;
            first += batch.Count;
            batch.Count = 0;
        }

        foreach (var (source, start, count, index) in pieces)
        {
            source.AsSpan(start, count).CopyTo(vertices.AsSpan(all[index].First + all[index].Count));
            all[index].Count += count;
        }

        pieces.Clear();
        uploaded = false;
    }

    public void Draw(in Matrix4x4 toWorld)
    {
        if (vertexCount == 0) return;

        buffer ??= new QuadBuffer();
        if (!uploaded) buffer.Upload(Vertices);
        uploaded = true;

        foreach (ref var batch in CollectionsMarshal.AsSpan(batches))
        {
            Painter.Clip = batch.State.Clip is { } clip ? InPixels(clip, toWorld) : null;
            Painter.Stencil(batch.State.Stencil, batch.State.Masks);
            Painter.Draw(buffer, batch.First / 4, batch.Count / 4, toWorld, batch.State.Page.Alive, batch.State.Material.Alive);
        }

        Painter.Clip = null;
        Painter.Stencil(StencilMode.Test, 0);
    }

    public void Dispose() => buffer?.Dispose();

    int BatchFor(in BatchState state, Rect bounds)
    {
        int earlier = state.Stencil == StencilMode.Test ? FindEarlier(state, bounds) : -1;
        if (earlier >= 0) return earlier;

        batches.Add(new Batch { State = state, Bounds = bounds });
        return batches.Count - 1;
    }

    /// <summary>
    /// Finds an earlier batch to which the quads can be added without being covered by later ones. Returns -1 if it finds none.
    /// </summary>
    int FindEarlier(in BatchState state, Rect bounds)
    {
        var all = CollectionsMarshal.AsSpan(batches);
        int first = Math.Max(0, all.Length - MaxLookBack);
        for (int i = all.Length - 1; i >= first; i--)
        {
            if (all[i].State == state) return i;
            if (all[i].State.Stencil != StencilMode.Test || all[i].Bounds.Overlaps(bounds)) return -1;
        }

        return -1;
    }

    static Rect InPixels(Rect clip, in Matrix4x4 toWorld)
    {
        var a = Painter.ToPixels(Vector3.Transform(new Vector3(clip.Min, 0), toWorld));
        var b = Painter.ToPixels(Vector3.Transform(new Vector3(clip.Max, 0), toWorld));
        return Rect.Between(Vector2.Round(Vector2.Min(a, b)), Vector2.Round(Vector2.Max(a, b)));
    }

    struct Batch
    {
        public BatchState State;
        public Rect Bounds;
        public int First, Count;
    }
}
