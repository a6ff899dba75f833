namespace Platform;

/// <summary>Vertices that stay on the graphics card until they are replaced.</summary>
abstract unsafe class VertexBuffer : IDisposable
{
    GpuObject? layout, vertices;

    protected GpuObject Vertices
    {
        get
        {
            if (vertices == null) Create();
            return vertices!;
        }
    }

    /// <summary>Does nothing without a window.</summary>
    public void Upload(ReadOnlySpan<Vertex> corners)
    {
        if (Window.IsOpen) Fill(GL.VertexBuffer, Vertices, corners);
    }

    public virtual void Dispose()
    {
        GpuObject.Free(ref layout);
        GpuObject.Free(ref vertices);
    }

    public void DrawTriangles(int firstIndex, int indices)
    {
        if (layout == null) return;

        GL.BindVertexArray(layout.Id);
        BindIndices(firstIndex + indices);
        GL.DrawElements(GL.Triangles, indices, GL.UnsignedInt, firstIndex * sizeof(int));
    }

    protected abstract void BindIndices(int count);

    protected static void Fill<T>(int kind, GpuObject buffer, ReadOnlySpan<T> items) where T : unmanaged
    {
        GL.BindBuffer(kind, buffer.Id);
        fixed (T* first = items) GL.BufferData(kind, items.Length * sizeof(T), first, GL.DynamicDraw);
    }

    void Create()
    {
        layout = GpuObject.VertexArray();
        vertices = GpuObject.Buffer();
        GL.BindVertexArray(layout.Id);
        GL.BindBuffer(GL.VertexBuffer, vertices.Id);
        GL.VertexAttribPointer(0, 3, GL.Float, 0, sizeof(Vertex), 0);
        GL.VertexAttribPointer(1, 2, GL.Float, 0, sizeof(Vertex), sizeof(Vector3));
        GL.VertexAttribPointer(2, 4, GL.UnsignedByte, 1, sizeof(Vertex), sizeof(Vector3) + sizeof(Vector2));
        for (int attribute = 0; attribute < 3; attribute++) GL.EnableVertexAttribArray(attribute);
    }
}

/// <summary>Any number of quads, four vertices each: bottom-left, top-left, top-right, bottom-right.</summary>
sealed unsafe class QuadBuffer : VertexBuffer
{
    /// <summary>The same indices work for all quads, so all buffers share one list.</summary>
    static GpuObject? sharedIndices;
    static int sharedCount;

    protected override void BindIndices(int count)
    {
        sharedIndices ??= GpuObject.Buffer();
        GL.BindBuffer(GL.IndexBuffer, sharedIndices.Id);
        if (count <= sharedCount) return;

        ReadOnlySpan<int> pattern = [0, 1, 2, 0, 2, 3];
        sharedCount = Math.Max(2 * count, 6 * 4096);
        int[] indices = new int[sharedCount];
        for (int i = 0; i < indices.Length; i++) indices[i] = i / 6 * 4 + pattern[i % 6];
        Fill(GL.IndexBuffer, sharedIndices, indices);
    }
}

/// <summary>Any triangles, given by the indices of their vertices.</summary>
unsafe class TriangleBuffer : VertexBuffer
{
    GpuObject? indices;

    protected GpuObject Indices => indices ??= GpuObject.Buffer();

    public void Upload(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles)
    {
        Upload(corners);

        // Uploads the indices as vertex data, because binding an index buffer would change the currently bound layout.
        if (Window.IsOpen) Fill(GL.VertexBuffer, Indices, triangles);
    }

    public override void Dispose()
    {
        base.Dispose();
        GpuObject.Free(ref indices);
    }

    protected override void BindIndices(int count) => GL.BindBuffer(GL.IndexBuffer, indices!.Id);
}
