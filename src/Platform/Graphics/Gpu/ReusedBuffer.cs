using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Holds one large shape after another. Each overwrites the previous one, since allocating memory is what takes the time. The previous one
/// must no longer be visible.
/// </summary>
/// <param name="largest">Shared by all buffers of a kind, so that they don't each have to grow for every larger shape.</param>
sealed unsafe class ReusedBuffer(ReusedBuffer.Room largest) : TriangleBuffer
{
    readonly Room own = new();

    public int Size => own.Corners + own.Triangles;

    public bool HasRoomFor(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles) =>
        corners.Length * sizeof(Vertex) <= own.Corners && triangles.Length * sizeof(int) <= own.Triangles;

    /// <summary>Writes a piece of the next shape, vertices first. The shape must not be drawn before the last piece is written.</summary>
    /// <param name="from">Offset in bytes: 0, or the result of the previous call.</param>
    /// <param name="maxBytes">Maximum size of the piece in bytes.</param>
    /// <returns>The offset of the next piece; 0 after the last one.</returns>
    public int Write(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles, int from, int maxBytes)
    {
        if (!Window.IsOpen) return 0;

        var cornerBytes = MemoryMarshal.AsBytes(corners);
        var triangleBytes = MemoryMarshal.AsBytes(triangles);
        int middle = cornerBytes.Length;
        int end = middle + triangleBytes.Length;
        int to = (int)Math.Min((long)from + maxBytes, end);

        // Vertices and triangles are each allocated with their first piece, as allocating both at once could delay a frame.
        if (from == 0) EnsureRoom(Vertices, cornerBytes.Length, ref own.Corners, ref largest.Corners);
        if (from <= middle && to > middle)
            EnsureRoom(Indices, triangleBytes.Length, ref own.Triangles, ref largest.Triangles);

        if (from < middle) Send(Vertices, cornerBytes, from, Math.Min(to, middle));
        if (to > middle) Send(Indices, triangleBytes, Math.Max(from - middle, 0), to - middle);
        return to == end ? 0 : to;
    }

    static void EnsureRoom(GpuObject buffer, int size, ref int room, ref int largest)
    {
        if (size <= room) return;

        if (size > largest) largest = size + size / 8;
        room = largest;
        GL.BindBuffer(GL.VertexBuffer, buffer.Id);
        GL.BufferData(GL.VertexBuffer, room, null, GL.DynamicDraw);
    }

    static void Send(GpuObject buffer, ReadOnlySpan<byte> all, int from, int to)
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
