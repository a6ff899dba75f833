using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Holds large shapes that come one after the other. Each is written into the room of the one before it, since new room is what takes the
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

        // Corners and triangles get their room with their first piece, so that no frame has to make both.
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
