using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// What stands before the strokes in a drawing that the build has translated: all that layout must know. src/DrawingBuilder writes it with
/// this same file. Rectangles are left, top, width and height.
/// </summary>
/// <param name="Across">The two borders, the piece that repeats, and 1; all 0 without borders.</param>
readonly record struct DrawingHead(Vector4 View, Vector4 Box, Vector4 Across, Vector4 Down)
{
    /// <summary>How the strokes begin, which Skia records.</summary>
    static ReadOnlySpan<byte> Strokes => "skiapict"u8;

    public static int Length => Marshal.SizeOf<DrawingHead>();

    public static DrawingHead Read(ReadOnlySpan<byte> file) => file.Length > Length && file[Length..].StartsWith(Strokes)
        ? MemoryMarshal.Read<DrawingHead>(file)
        : throw new InvalidDataException("it isn't translated; building the game does that");

    public byte[] Before(ReadOnlySpan<byte> strokes) => [.. MemoryMarshal.AsBytes(new ReadOnlySpan<DrawingHead>(in this)), .. strokes];
}
