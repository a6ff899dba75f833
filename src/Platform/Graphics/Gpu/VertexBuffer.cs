using System.Runtime.InteropServices;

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
        (layout, vertices) = (GpuObject.VertexArray(), GpuObject.Buffer());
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
    static GpuObject? sharedIndices;
    static int sharedCount;

    protected override void BindIndices(int count)
    {
        sharedIndices ??= GpuObject.Buffer();
        GL.BindBuffer(GL.IndexBuffer, sharedIndices.Id);
        if (count <= sharedCount) return;

        ReadOnlySpan<int> pattern = [0, 1, 2, 0, 2, 3];
        int[] indices = new int[sharedCount = Math.Max(2 * count, 6 * 4096)];
        for (int i = 0; i < indices.Length; i++) indices[i] = i / 6 * 4 + pattern[i % 6];
        Fill(GL.IndexBuffer, sharedIndices, indices);
    }
}

unsafe class TriangleBuffer : VertexBuffer
{
    GpuObject? indices;

    protected GpuObject Indices => indices ??= GpuObject.Buffer();

    public void Upload(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles)
    {
        Upload(corners);

        // Through the vertex slot, since the index slot belongs to whichever layout is bound.
        if (Window.IsOpen) Fill(GL.VertexBuffer, Indices, triangles);
    }

    public override void Dispose()
    {
        base.Dispose();
        GpuObject.Free(ref indices);
    }

    protected override void BindIndices(int count) => GL.BindBuffer(GL.IndexBuffer, indices!.Id);
}

/// <summary>
/// For large shapes that come one after the other. Each is written into the room of the one before it, since new room is what takes the
/// time; that one must have left the picture.
/// </summary>
/// <param name="largest">Shared by all buffers of a kind, so that none has to grow each time it meets a larger shape.</param>
sealed unsafe class ReusedBuffer(ReusedBuffer.Room largest) : TriangleBuffer
{
    readonly Room own = new();

    public int Size => own.Corners + own.Triangles;

    public bool Holds(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles) =>
        corners.Length * sizeof(Vertex) <= own.Corners && triangles.Length * sizeof(int) <= own.Triangles;

    /// <summary>Writes a piece of the next shape, corners first. Nobody may draw it before the last one.</summary>
    /// <param name="from">In bytes: 0, or what the piece before has returned.</param>
    /// <returns>Where the next piece begins; 0 after the last one.</returns>
    public int Write(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles, int from, int most)
    {
        if (!Window.IsOpen) return 0;

        var first = MemoryMarshal.AsBytes(corners);
        var second = MemoryMarshal.AsBytes(triangles);
        int all = first.Length + second.Length;
        int to = (int)Math.Min((long)from + most, all);

        // Each with its first piece, so that no frame has to make both.
        if (from == 0) MakeRoom(Vertices, first.Length, ref own.Corners, ref largest.Corners);
        if (from <= first.Length && to > first.Length)
            MakeRoom(Indices, second.Length, ref own.Triangles, ref largest.Triangles);

        if (from < first.Length) Write(Vertices, first, from, Math.Min(to, first.Length));
        if (to > first.Length) Write(Indices, second, Math.Max(from - first.Length, 0), to - first.Length);
        return to == all ? 0 : to;
    }

    static void MakeRoom(GpuObject buffer, int size, ref int room, ref int largest)
    {
        if (size <= room) return;

        if (size > largest) largest = size + size / 8;
        room = largest;
        GL.BindBuffer(GL.VertexBuffer, buffer.Id);
        GL.BufferData(GL.VertexBuffer, room, null, GL.DynamicDraw);
    }

    static void Write(GpuObject buffer, ReadOnlySpan<byte> all, int from, int to)
    {
        GL.BindBuffer(GL.VertexBuffer, buffer.Id);
        fixed (byte* piece = all[from..to]) GL.BufferSubData(GL.VertexBuffer, from, to - from, piece);
    }

    /// <summary>In bytes.</summary>
    public sealed class Room
    {
        public int Corners, Triangles;
    }
}
