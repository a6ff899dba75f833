using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// The header of a drawing translated by the build, with everything that layout needs. src/DrawingBuilder compiles this same file to write
/// it. Rectangles are left, top, width and height.
/// </summary>
/// <param name="Across">The two borders, the length of the repeating piece or 0, and 1. All are 0 without borders.</param>
readonly record struct DrawingHead(Vector4 View, Vector4 Box, Vector4 Across, Vector4 Down)
{
    /// <summary>The first bytes after the header if the drawing has a single layer that doesn't move. Written by Skia.</summary>
    static ReadOnlySpan<byte> Strokes => "skiapict"u8;

    /// <summary>The first bytes after the header of any other drawing.</summary>
    static ReadOnlySpan<byte> Layers => "layers: "u8;

    public static int Length => Marshal.SizeOf<DrawingHead>();

    public static DrawingHead Read(ReadOnlySpan<byte> file)
    {
        bool isTranslated = file.Length > Length && (file[Length..].StartsWith(Strokes) || file[Length..].StartsWith(Layers));
        if (!isTranslated) throw new InvalidDataException("it hasn't been converted; build the game first");

        return MemoryMarshal.Read<DrawingHead>(file);
    }

    /// <summary>Whether parts of the drawing move with the edges of a wide screen.</summary>
    public static bool HasLayers(ReadOnlySpan<byte> file) => file[Length..].StartsWith(Layers);

    /// <summary>Returns the layers after the header, from back to front.</summary>
    public static List<DrawingLayer> ReadLayers(byte[] file)
    {
        var rest = file.AsMemory(Length);
        if (rest.Span.StartsWith(Strokes)) return [new(0, rest)];

        List<DrawingLayer> layers = [];
        for (rest = rest[Layers.Length..]; rest.Length > 0;)
        {
            float share = MemoryMarshal.Read<float>(rest.Span);
            int length = MemoryMarshal.Read<int>(rest.Span[sizeof(float)..]);
            rest = rest[(sizeof(float) + sizeof(int))..];
            layers.Add(new(share, rest[..length]));
            rest = rest[length..];
        }

        return layers;
    }

    /// <summary>Returns the whole file: this header, followed by the layers.</summary>
    public byte[] ToFile(IReadOnlyList<DrawingLayer> layers)
    {
        var file = new MemoryStream();
        file.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<DrawingHead>(in this)));
        bool isPlain = layers is [{ Share: 0 }];
        if (!isPlain) file.Write(Layers);
        foreach (var (share, strokes) in layers)
        {
            if (!isPlain)
                file.Write([.. BitConverter.GetBytes(share), .. BitConverter.GetBytes(strokes.Length)]);
            file.Write(strokes.Span);
        }

        return file.ToArray();
    }
}

/// <param name="Share">
/// How far the layer moves to the right on a wider screen, as a fraction of the additional width on that side. Negative for the left.
/// </param>
readonly record struct DrawingLayer(float Share, ReadOnlyMemory<byte> Strokes);
